import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ScanChargerTab from './ScanChargerTab.vue'

vi.mock('@/common/qrCode', () => ({ scanCode: async () => 'https://hestrel.example/c?devSn=417&port=2' }))

test('after a scan, the app looks for running charges before it looks up the charger', async () => {
  const { asked } = startServer('1001')
  const page = await openAsPage(ScanChargerTab)
  await page.find('.van-button').trigger('click')
  await vi.waitFor(() =>
    expect(asked).toEqual(['/chgChargeOrder/app/list', '/chgInfo/app/getChargeInfoByDevice']),
  )
})
