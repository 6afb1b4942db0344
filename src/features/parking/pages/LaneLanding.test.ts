import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { closePages, openPage, registerPages, restartAt, currentPage } from '@/navigation'
import PageStack from '@/navigation/PageStack.vue'
import { store } from '@/platform/storage'
import { reloadMissedData } from '@/request'
import { startServer } from '@/test/server'
import { scannedDevice, storedFee } from '../lane'
import LaneLanding from './LaneLanding.vue'

const blank = async () => ({ default: defineComponent(() => () => h('p')) })
const folder = '/sub-package1/pages/parkHelper'
registerPages({
  [`${folder}/payLoading`]: async () => ({ default: LaneLanding }),
  [`${folder}/temporaryPayment`]: blank,
  [`${folder}/payByParkInfo`]: blank,
  [`${folder}/noCarInParkBusiness`]: blank,
  [`${folder}/unbrandedCarEntrance`]: blank,
})

let app: ReturnType<typeof mount>
let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer('1001')
})
afterEach(() => app.unmount())

async function scan(lane: { scene: number; deviceId: string }) {
  store('getCarOut', { carNo: 'of an earlier scan' })
  store('parkDevice', { id: 'of an earlier scan' })
  app = mount(PageStack, { attachTo: document.body })
  await restartAt(`${folder}/payLoading`, { communityId: '201', ...lane })
}

test.each([
  ['a code for typing the plate', 1, '3001', 'temporaryPayment', undefined],
  ['an exit that recognises the car', 2, '3002', 'payByParkInfo', '粤B12345'],
  ['an exit that recognises no car', 2, '3001', 'noCarInParkBusiness', undefined],
  ['an entry for cars without plates', 5, '3003', 'unbrandedCarEntrance', undefined],
  ['an exit for cars without plates when no car is inside', 5, '3004', 'noCarInParkBusiness', undefined],
])('%s (scene %i, lane %s) opens %s', async (_, scene, deviceId, page, carNo) => {
  await scan({ scene, deviceId })
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/${page}`), 4000)
  expect(storedFee()?.carNo).toBe(carNo)
  // The next page uses this record to name the barrier that it opens for a car without a plate.
  expect(scannedDevice().id).toBe(scene === 5 ? deviceId : undefined)
  // This takes the driver to the chat app, and a phone with little memory then ends this one.
  expect(server.asked.includes('/appUser/app/getWxMiniOpenId')).toBe(page === 'noCarInParkBusiness')
})

test('a driver whose id is known sees without the chat app that the lane recognises no car', async () => {
  server = startServer('1001', { wxMiniOpenId: 'known' })
  await scan({ scene: 2, deviceId: '3001' })
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/noCarInParkBusiness`), 4000)
  expect(server.asked).not.toContain('/appUser/app/getWxMiniOpenId')
})

test('a driver who has left the page isn’t taken to the chat app', async () => {
  const answer = server.hold('getCarOutParkInfoByDeviceId')
  await scan({ scene: 2, deviceId: '3001' })
  await openPage(`${folder}/temporaryPayment`)
  answer()
  await vi.waitFor(() => expect(server.asked).toContain('/parkInfo/app/getCarOutParkInfoByDeviceId'))
  await flushPromises()
  expect(server.asked).not.toContain('/appUser/app/getWxMiniOpenId')
})

test('if the fee loads while another page is open, the fee page opens when the driver returns', async () => {
  const answer = server.hold('getCarOutParkInfoByDeviceId')
  await scan({ scene: 2, deviceId: '3002' })
  await openPage(`${folder}/unbrandedCarEntrance`)
  answer()
  await vi.waitFor(() => expect(server.asked).toContain('/parkInfo/app/getCarOutParkInfoByDeviceId'))
  await flushPromises()
  expect(currentPage()!.path).toBe(`${folder}/unbrandedCarEntrance`)
  closePages()
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/payByParkInfo`), 4000)
})

test('a driver who has scanned another code, and come back before the answer, enters by the first lane', async () => {
  const answer = server.hold('parkDevice/app/getById')
  await scan({ scene: 5, deviceId: '3003' })
  await openPage(`${folder}/payLoading`, { communityId: '201', scene: 2, deviceId: '3002' })
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/payByParkInfo`), 4000)
  closePages()
  answer()
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/unbrandedCarEntrance`), 4000)
  expect(scannedDevice().id).toBe('3003')
})

test('a driver who has scanned a code without a network sees the fee once the phone is online', async () => {
  server.offline = true
  await scan({ scene: 2, deviceId: '3002' })
  await vi.waitFor(() => expect(app.text()).toContain('加载失败'), 4000)
  server.offline = false
  reloadMissedData()
  await vi.waitFor(() => expect(currentPage()!.path).toBe(`${folder}/payByParkInfo`), 4000)
})
