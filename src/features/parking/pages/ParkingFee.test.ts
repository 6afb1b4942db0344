import { expect, test, vi } from 'vitest'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { carPark } from '../../../../server/carPark'
import ParkingFee from './ParkingFee.vue'

test.each([
  ['无牌0001', true],
  ['粤B12345', false],
])('for the plate %s, the page names the exit of the scanned lane: %s', async (carNo, isNamed) => {
  const { asked } = startServer('1001')
  store('getCarOut', { parkFee: 5, payFee: 5, parkInParkRecord: { carNo, communityId: '201' } })
  store('urlData', { communityId: '201', scene: 2, deviceId: '3002' })
  const page = await openAsPage(ParkingFee)
  await vi.waitFor(() => expect(asked).toContain('/parkInfo/app/getFunctionConfigByCommunityId'))
  await vi.waitFor(() => expect(page.text().includes('出口:东门出口')).toBe(isNamed))
  expect(asked.includes('/parkDevice/app/getById')).toBe(isNamed)
})

test('the page also names the exit if the driver looks up a car without a plate there', async () => {
  startServer('1001')
  store('getCarOut', { parkFee: 5, payFee: 5, parkInParkRecord: { carNo: '粤B12345', communityId: '201' } })
  store('urlData', { communityId: '201', scene: 2, deviceId: '3002' })
  const page = await openAsPage(ParkingFee)
  const lane = carPark.lanes.find(({ id }) => id === '3002')!
  carPark.cars.find(({ carNo }) => carNo === lane.carNo)!.carNo = lane.carNo = '无牌0001'
  await page
    .findAll('button')
    .find((one) => one.text() === '无牌车缴费')!
    .trigger('click')
  await vi.waitFor(() => expect(page.text()).toContain('出口:东门出口'))
})
