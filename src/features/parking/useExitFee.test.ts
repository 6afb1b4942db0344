import { flushPromises } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { refreshCurrentPage } from '@/navigation'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import type { Reply } from '../../../server/reply'
import type { ExitFee } from './lane'
import { useExitFee } from './useExitFee'

const asked: { data: Record<string, string>; reply: (answer: Partial<Reply>) => void }[] = []

const feeOf = (payFee: string, carNo = '粤B12345'): ExitFee => ({
  carNo,
  parkFee: '20.00',
  payFee,
  parkInParkRecord: { carNo, communityId: '201' },
  coupons: ['1', '2'].map((id) => ({ coupon: { id } })),
})

let stay: ReturnType<typeof useExitFee>
let app: Awaited<ReturnType<typeof openAsPage>>
afterEach(() => app.unmount())
const onGone = vi.fn()
const reply = async (at: number, answer: Partial<Reply>) => {
  await flushPromises()
  asked[at]!.reply(answer)
  await flushPromises()
}

beforeEach(async () => {
  asked.length = 0
  startServer().answer('', ({ params: data }) => new Promise((reply) => asked.push({ data, reply })))
  onGone.mockClear()
  store('getCarOut', feeOf('20.00'))
  // The car is in neither of these communities: one is from an old scan, the other is the current one.
  store('urlData', { communityId: '999', scene: '2' })
  store('userInfo', { accessToken: 'own', currentCommunity: { id: '202', name: '花园' } })
  app = await openAsPage(
    defineComponent(() => {
      stay = useExitFee({ onGone })
      return () => h('p')
    }),
  )
})

test('the fee shows at once, and automatic coupons don’t replace those that the driver has chosen', async () => {
  expect(stay.fee.value.payFee).toBe('20.00')
  expect(asked.map(({ data }) => data.communityId)).toEqual(['201'])
  void stay.choose(['2'])
  await reply(0, { code: 0, data: { isAutoUseCoupon: 1, payFreeMin: 20 } })
  expect(stay.minutes.value).toBe(20)
  expect(asked.slice(1).map(({ data }) => [data.communityId, data.couponIds])).toEqual([['201', '2']])
})

test('car park settings that load while the driver pays don’t change the fee', async () => {
  expect(await stay.waitForFee()).toBe(true)
  await reply(0, { code: 0, data: { isAutoUseCoupon: 1 } })
  expect([stay.chosen.value, asked.length]).toEqual([[], 1])
})

test.each([
  ['is used', 1, [], ['', '3']],
  ['doesn’t replace the one in use', 1, ['1'], ['1', '1']],
  ['is used as well', 2, ['1'], ['1', '1', '3,1']],
])('a coupon that a shop gives while the page is open %s', async (_, isAutoUseCoupon, earlier, used) => {
  const feeWith = (ids: string[]) => ({ ...feeOf('20.00'), coupons: ids.map((id) => ({ coupon: { id } })) })
  void stay.show(feeWith(earlier))
  await reply(0, { code: 0, data: { isAutoUseCoupon } })
  await reply(asked.length - 1, { code: 0, data: feeWith(earlier) })
  void refreshCurrentPage()
  await flushPromises()
  await reply(asked.length - 1, { code: 0, data: feeWith(['3', ...earlier]) })
  expect(asked.slice(1).map(({ data }) => data.couponIds)).toEqual(used)
})

test('the payment waits for the fee with the last chosen coupons, and ignores late answers', async () => {
  void stay.choose(['1'])
  void stay.choose(['1', '2'])
  const hasFee = stay.waitForFee()
  await reply(2, { code: 0, data: feeOf('12.00') })
  await reply(1, { code: 0, data: feeOf('15.00') })
  expect(await hasFee).toBe(true)
  expect(stay.fee.value.payFee).toBe('12.00')
})

test('before the driver pays, the app asks again for a fee that failed to load', async () => {
  void stay.choose(['1'])
  await reply(1, { code: -1, data: {} })
  const first = stay.waitForFee()
  await flushPromises()
  await reply(2, { code: -1 })
  expect(await first).toBe(false)
  const second = stay.waitForFee()
  await flushPromises()
  await reply(3, { code: 0, data: feeOf('15.00') })
  expect(await second).toBe(true)
  expect(asked.slice(1).map(({ data }) => data.couponIds)).toEqual(['1', '1', '1'])
})

test.each([[{ code: 10000 }], [{ code: 0, data: { businessCode: 22001 } }]])(
  'the answer %j means that the car has left',
  async (answer) => {
    void stay.requery()
    await reply(1, answer)
    expect(onGone).toHaveBeenCalledOnce()
    expect(stay.fee.value.payFee).toBe('20.00')
  },
)

test('the app drops a chosen coupon that has been used elsewhere', async () => {
  void stay.choose(['1', '2'])
  const data = {
    ...feeOf('18.00'),
    coupons: [{ coupon: null }, { coupon: { id: '2' } }],
  } as unknown as ExitFee
  await reply(1, { code: 0, data })
  await reply(2, { code: 0, data })
  expect([stay.chosen.value, asked[2]!.data.couponIds]).toEqual([['2'], '2'])
  expect(await stay.waitForFee()).toBe(true)
})

test('chosen coupons stay when the driver looks up the same car again, but not for another car', async () => {
  void stay.choose(['1'])
  await reply(1, { code: 0, data: feeOf('15.00') })
  void stay.show(feeOf('20.00'))
  await reply(2, { code: 0, data: feeOf('15.00') })
  expect([stay.fee.value.payFee, asked[2]!.data.couponIds]).toEqual(['15.00', '1'])
  void stay.show({ ...feeOf('8.00', '粤B66666'), coupons: [] })
  expect([stay.chosen.value, asked.length]).toEqual([[], 3])
})

test('the payment for a car that the driver has looked up doesn’t wait for an earlier request', async () => {
  void stay.requery()
  void stay.show(feeOf('8.00', '粤B66666'))
  expect(await stay.waitForFee()).toBe(true)
})
