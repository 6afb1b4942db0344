import { expect, test, vi } from 'vitest'
import { currentPage, registerPages } from '@/navigation'
import { dialogs } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { sites } from '../../../../server/chargingSites'
import ScanChargerTab from './ScanChargerTab.vue'

const code = vi.hoisted(() => ({ port: '&port=5' }))
vi.mock('@/common/qrCode', () => ({
  scanCode: async () => `https://hestrel.example/c?devSn=417${code.port}`,
}))

test('after a scan, the app looks for running charges before it looks up the charger', async () => {
  const { asked } = startServer('1001')
  const page = await openAsPage(ScanChargerTab)
  await page.find('.van-button').trigger('click')
  await vi.waitFor(() =>
    expect(asked).toEqual(['/chgChargeOrder/app/list', '/chgInfo/app/getChargeInfoByDevice']),
  )
})

test('a driver with several running charges gets to the one whose port they scan', async () => {
  startServer('1001')
  const running = sites.orders.filter(({ userId, devSn }) => userId === '1001' && devSn === '417')
  for (const order of running) order.chargeStatus = 2
  registerPages({
    '/sub-package/pages/convenient-charging/charging': async () => ({ default: { render: () => null } }),
  })
  const page = await openAsPage(ScanChargerTab)
  await page.find('.van-button').trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(currentPage()!.query.id).toBe(running.find(({ port }) => port === 5)!.id))
})

test('a driver with several charges at one charger gets to each of them by its code', async () => {
  startServer('1001')
  code.port = ''
  for (const order of sites.orders) if (order.devSn === '417') order.chargeStatus = 2
  const records = '/sub-package/pages/convenient-charging/chargingRecord'
  registerPages({ [records]: async () => ({ default: { render: () => null } }) })
  const page = await openAsPage(ScanChargerTab)
  await page.find('.van-button').trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(currentPage()!.path).toBe(records))
})
