import { mount } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { registerPages, restartAt, topPage } from '@/navigation'
import PageStack from '@/navigation/PageStack.vue'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import { storedFee } from '../lane'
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
afterEach(() => app.unmount())

test.each([
  ['a code to type the plate', 1, '3001', 'temporaryPayment', undefined],
  ['an exit with a car before it', 2, '3002', 'payByParkInfo', '粤B12345'],
  ['an exit that knows no car', 2, '3001', 'noCarInParkBusiness', undefined],
  ['an entry for cars without plates', 5, '3003', 'unbrandedCarEntrance', undefined],
  ['their exit, for a driver who never came in', 5, '3004', 'noCarInParkBusiness', undefined],
])('%s (scene %i, lane %s) leads to %s', async (_, scene, deviceId, page, carNo) => {
  const { state } = startServer()
  state.people[0]!.accessToken = 'own'
  store('userInfo', { accessToken: 'own' })
  store('getCarOut', { carNo: 'of an earlier scan' })
  app = mount(PageStack, { attachTo: document.body })
  await restartAt(`${folder}/payLoading`, { communityId: '201', scene, deviceId })
  await vi.waitFor(() => expect(topPage()!.path).toBe(`${folder}/${page}`), 4000)
  expect(storedFee()?.carNo).toBe(carNo)
})
