import { beforeEach, expect, test, vi } from 'vitest'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ParkingFee from './ParkingFee.vue'

let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer()
  server.state.people[0]!.accessToken = 'own'
  store('userInfo', { accessToken: 'own' })
})

test.each([
  ['3002', '出口:东门出口'],
  ['unknown to the server', '出口:unknown to the server'],
])('no barrier opens that the driver hasn’t read of: %s', async (deviceId, exit) => {
  const parkInParkRecord = { carNo: '无牌0001', communityId: '201', inTime: '2026-12-25 10:00:00' }
  store('getCarOut', { parkFee: 0, payFee: 0, parkInParkRecord })
  store('urlData', { communityId: '201', scene: 1, deviceId })
  const app = await openAsPage(ParkingFee)
  const leave = () => app.findAll('button').findLast((one) => one.text() === '确认')!
  await vi.waitFor(() => expect(leave()).toBeDefined())
  await leave().trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain(exit))
  expect(server.asked).not.toContain('/parkInfo/app/carOutPark')
  await vi.waitFor(async () => {
    await leave().trigger('click')
    expect(server.asked).toContain('/parkInfo/app/carOutPark')
  })
})
