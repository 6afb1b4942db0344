import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { stack, type OpenPage } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { appVisible } from '@/platform/visibility'
import { wait } from '@/platform/wait'
import { startServer } from '@/test/server'
import { orderFrom, pay, type PayRequest } from '.'

const chat = vi.hoisted(() => ({
  pay: vi.fn<(order: unknown) => Promise<unknown>>(),
  openMiniProgram: vi.fn<() => Promise<void>>(),
  signIn: vi.fn<() => Promise<string>>(),
}))
vi.mock('@/platform/chatApp', () => ({ chatSignInCode: chat.signIn, chatApp: async () => chat }))

const beforePay = vi.fn<PayRequest['beforePay']>()
const success = vi.fn()
const fail = vi.fn()
const parameters = { timeStamp: '1', nonceStr: 'n', package: 'p', paySign: 's' }
const toast = () => feedback.toast?.title

beforeEach(() => {
  vi.clearAllMocks()
  startServer('1001')
  feedback.toast = null
  beforePay.mockResolvedValue(parameters)
  chat.pay.mockResolvedValue('done')
  chat.openMiniProgram.mockResolvedValue()
  chat.signIn.mockResolvedValue('fresh-code')
})
afterEach(() => vi.useRealTimers())

test('a payment uses the community’s platform, whatever platform the page has named', async () => {
  const request = { communityId: '201', payPlat: 3, beforePay, success, fail }
  await pay(request)
  expect(beforePay).toHaveBeenCalledExactlyOnceWith('fresh-code', 1, request)
  expect(request).toMatchObject({ payPlat: 1, supportPay: 1 })
  expect(chat.pay).toHaveBeenCalledWith({ ...parameters, signType: 'MD5' })
  expect(success).toHaveBeenCalledExactlyOnceWith('done')
  expect([fail.mock.calls.length, feedback.loading]).toEqual([0, null])
})

test.each([
  ['the server refuses the order', () => beforePay.mockRejectedValue('账单已缴'), '账单已缴', 0, 1],
  ['the parameters are missing', () => beforePay.mockResolvedValue({}), '没有微信支付相关的参数', 0, 0],
  ['the order costs nothing', () => beforePay.mockResolvedValue(undefined), '没有微信支付相关的参数', 0, 1],
  [
    'the user cancels it',
    () => chat.pay.mockRejectedValue(Object.assign(new Error(), { code: 'CANCELLED' })),
    undefined,
    1,
    0,
  ],
])('a payment isn’t reported as successful when %s', async (_, prepare, text, fails, readings) => {
  prepare()
  const show = vi.fn()
  stack.push({ route: {}, listeners: { pullDownRefresh: new Set([show]) } } as unknown as OpenPage)
  await pay({ payPlat: 1, beforePay, success, fail })
  stack.pop()
  expect(toast()).toBe(text)
  // If the server refuses the order, it may be paid already.
  expect(show).toHaveBeenCalledTimes(readings)
  expect([success.mock.calls.length, fail.mock.calls.length, feedback.loading]).toEqual([0, fails, null])
})

test.each([
  ['still reaches the payer', '1001', [['late']]],
  ['doesn’t reach another user', '1002', []],
])('the wait for a silent platform ends, and its late result %s', async (_, id, heard) => {
  vi.useFakeTimers()
  store('userInfo', { id: '1001' })
  let report!: (result: string) => void
  chat.pay.mockReturnValue(new Promise((resolve) => (report = resolve)))
  const paying = pay({ payPlat: 1, beforePay, success })
  await vi.advanceTimersByTimeAsync(20000)
  await paying
  expect(feedback.loading).toBeNull()
  store('userInfo', { id })
  report('late')
  await vi.advanceTimersByTimeAsync(0)
  expect(success.mock.calls).toEqual(heard)
})

test('the user is told of an unknown result only after returning from the chat app', async () => {
  vi.useFakeTimers()
  // The user leaves the app for the sign-in too, before the order.
  chat.signIn.mockImplementation(async () => {
    appVisible.value = false
    await wait(1000)
    appVisible.value = true
    return 'code'
  })
  beforePay.mockImplementation(() => new Promise((resolve) => setTimeout(resolve, 3500, parameters)))
  let report!: (result: string) => void
  chat.pay.mockReturnValue(new Promise((resolve) => (report = resolve)))
  const paying = pay({ payPlat: 1, beforePay, success })
  await vi.advanceTimersByTimeAsync(4500)
  expect(toast()).toBeUndefined()
  appVisible.value = false
  await vi.advanceTimersByTimeAsync(60000)
  appVisible.value = true
  expect(toast()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(3000)
  await paying
  expect(toast()).toBe('支付结果未知，请核对后再付')
  report('late')
  await vi.advanceTimersByTimeAsync(0)
})

test('a user who has paid isn’t told of an unknown result while the page reloads slowly', async () => {
  vi.useFakeTimers()
  const refresh = () => wait(30000)
  stack.push({ route: {}, listeners: { pullDownRefresh: new Set([refresh]) } } as unknown as OpenPage)
  const paying = pay({ payPlat: 1, beforePay })
  await vi.advanceTimersByTimeAsync(21000)
  expect(toast()).toBeUndefined()
  const next = pay({ payPlat: 1, beforePay })
  expect(dialogs).toHaveLength(0)
  await vi.advanceTimersByTimeAsync(30000)
  await Promise.all([paying, next])
  stack.pop()
})

test('after a lost cash order, the page reloads and the user is asked before paying again', async () => {
  const server = startServer('1001')
  const refresh = vi.fn()
  stack.push({
    path: '/pages/main/main',
    route: {},
    listeners: { pullDownRefresh: new Set([refresh]) },
  } as unknown as OpenPage)
  const request = () => ({
    payPlat: 3,
    beforePay: orderFrom('/payConfig/app/getSupportPay', {}),
    success,
    fail,
  })
  server.offline = true
  await pay(request())
  expect([refresh.mock.calls.length, success.mock.calls.length, fail.mock.calls.length]).toEqual([1, 0, 0])
  server.offline = false
  const refused = { payPlat: 3, beforePay: async () => Promise.reject('系统维护'), success, fail }
  for (const [made, yes, paid] of [
    [request(), false, 0],
    [{ ...refused, paidItemId: 'another bill' }, undefined, 0],
    // This refusal doesn't settle the first payment, so the next one still asks.
    [refused, true, 0],
    [request(), true, 1],
    [request(), undefined, 2],
  ] as const) {
    const paying = pay(made)
    expect(dialogs).toHaveLength(yes === undefined ? 0 : 1)
    dialogs[0]?.close(yes ? 0 : undefined)
    await paying
    expect(success).toHaveBeenCalledTimes(paid)
  }
  stack.pop()
})

test.each([
  ['during the second', 0],
  ['after the second', 20000],
])('the user is asked before a third payment although the first was cancelled %s', async (_, time) => {
  vi.useFakeTimers()
  const cancel: (() => void)[] = []
  chat.pay.mockImplementation(
    () => new Promise((_, reject) => cancel.push(() => reject({ code: 'CANCELLED' }))),
  )
  const request = () => ({ payPlat: 1, paidItemId: `a bill ${time}`, beforePay, success, fail })
  const first = pay(request())
  await vi.advanceTimersByTimeAsync(20000)
  await first
  const second = pay(request())
  dialogs[0]!.close(0)
  await vi.advanceTimersByTimeAsync(time)
  cancel[0]!()
  await vi.advanceTimersByTimeAsync(20000)
  await second
  void pay(request())
  expect(dialogs).toHaveLength(1)
  dialogs[0]!.close()
})

test('the user is asked before paying for the same thing again within 30 seconds', async () => {
  vi.useFakeTimers()
  const request = { payPlat: 1, paidItemId: 'a booking', beforePay, success }
  await pay({ ...request })
  const again = pay({ ...request })
  expect(dialogs).toHaveLength(1)
  dialogs[0]!.close()
  await again
  // The phone ends the app, and its timers with it.
  vi.clearAllTimers()
  vi.setSystemTime(Date.now() + 30000)
  void pay({ ...request })
  await vi.advanceTimersByTimeAsync(0)
  expect(success).toHaveBeenCalledTimes(2)
})

test.each([
  ['signIn', 0],
  ['pay', 1],
] as const)(
  'if the phone ends the app during the chat app’s %s, the user is asked %i times before paying again',
  async (method, times) => {
    chat[method].mockReturnValue(new Promise(() => {}))
    void pay({ payPlat: 1, paidItemId: `a bill ${method}`, beforePay })
    await vi.waitFor(() => expect(chat[method]).toHaveBeenCalled())

    vi.resetModules()
    await (await import('@/platform/storage')).openStore()
    const next = await import('.')
    void next.pay({ payPlat: 1, paidItemId: `a bill ${method}`, beforePay })
    expect((await import('@/navigation/dialogs')).dialogs).toHaveLength(times)
  },
)

test('after paying in a mini-program, the user sees no error and is asked before paying again', async () => {
  beforePay.mockResolvedValue({ pay_id: '1' })
  chat.signIn.mockRejectedValue(new Error())
  const request = { payPlat: 4, beforePay, paidItemId: 'a stay' }
  await pay({ ...request })
  expect(toast()).toBeUndefined()
  const again = pay({ ...request, paidItemId: ['another stay', 'a stay'] })
  expect(dialogs).toHaveLength(1)
  dialogs[0]!.close()
  await again
  expect(chat.openMiniProgram).toHaveBeenCalledOnce()
})

test('a user who declines to open the payment mini-program sees “cancelled”, not an error', async () => {
  beforePay.mockResolvedValue({ token: '1' })
  chat.openMiniProgram.mockRejectedValueOnce(Object.assign(new Error(), { code: 'CANCELLED' }))
  await pay({ payPlat: 11, beforePay })
  expect(toast()).toBe('取消支付')
})

test('the platform doesn’t ask for money if the user goes back before the order is made', async () => {
  stack.push({ route: {} } as OpenPage)
  beforePay.mockImplementation(async () => {
    stack.pop()
    return parameters
  })
  await pay({ payPlat: 1, beforePay, success, fail })
  expect([chat.pay, success, fail].map(({ mock }) => mock.calls.length)).toEqual([0, 0, 0])
})

test('no order is made without a payment platform or the user’s consent to the fee notice', async () => {
  await pay({ communityId: '999', beforePay })
  expect(toast()).toBe('请配置支付平台')
  const paying = pay({ communityId: '202', beforePay })
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  expect(dialogs[0]!.modal!.content).toMatch(/^园区缴费说明\n付款后/)
  dialogs[0]!.close()
  await paying
  expect(beforePay).not.toHaveBeenCalled()
})

test('an order fails with the given message if the server doesn’t answer', async () => {
  startServer().offline = true
  const order = orderFrom('/payConfig/app/getSupportPay', {}, { noAnswerText: '请求获取支付参数出错' })
  await expect(order('code', 1)).rejects.toThrow('请求获取支付参数出错')
})

test('an order’s own fields can’t change the payment platform', async () => {
  const send = vi.fn(() => ({ code: 0 }))
  startServer().answer('', send)
  await orderFrom('/appMemberPayRecord/app/pay', { payPlat: 3 }, { method: 'GET' })('code', 1)
  expect(send.mock.lastCall).toMatchObject([{ params: { payPlat: '1' } }])
})

test.each([1, 9])(
  'a page without an `onUnknownResult` handler reloads after a lost answer at platform %i',
  async (payPlat) => {
    const server = startServer()
    server.offline = true
    const refresh = vi.fn()
    stack.push({
      path: `/shop/${payPlat}`,
      route: {},
      listeners: { pullDownRefresh: new Set([refresh]) },
    } as unknown as OpenPage)
    await pay({ payPlat, beforePay: orderFrom('/payConfig/app/getSupportPay', {}), success, fail })
    expect([refresh, chat.pay, success].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 0])
    stack.pop()
  },
)

test.each([1, 9])(
  'a page’s `onUnknownResult` handler runs after a lost answer at platform %i',
  async (payPlat) => {
    const server = startServer()
    server.offline = true
    stack.push({ path: `/shop/${payPlat}`, route: {} } as unknown as OpenPage)
    const onUnknownResult = vi.fn()
    await pay({
      payPlat,
      beforePay: orderFrom('/payConfig/app/getSupportPay', {}),
      onUnknownResult,
      success,
      fail,
    })
    expect([onUnknownResult, chat.pay, success, fail].map(({ mock }) => mock.calls.length)).toEqual([
      1, 0, 0, 0,
    ])
    stack.pop()
  },
)
