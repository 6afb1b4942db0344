import { expect, test, vi } from 'vitest'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ChargingForward from './ChargingForward.vue'

vi.mock('@/common/qrCode', () => ({ scanCode: async () => 'https://hestrel.example/c?devSn=417&port=2' }))

test('after a scan, the app looks for running charges before it looks up the charger', async () => {
  const { asked, state } = startServer()
  state.people[0]!.accessToken = 'token'
  $editUserInfo({ id: '1001', accessToken: 'token' })
  const page = await openAsPage(ChargingForward)
  await page.find('.van-button').trigger('click')
  await vi.waitFor(() =>
    expect(asked).toEqual(['/chgChargeOrder/app/list', '/chgInfo/app/getChargeInfoByDevice']),
  )
})
