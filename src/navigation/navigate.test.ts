import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, KeepAlive, nextTick, onMounted, onUnmounted, reactive, ref } from 'vue'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { appVisible } from '@/platform/visibility'
import PageStack from './PageStack.vue'
import { $showLoading, dialogs, feedback, shownDialogs, showModal } from './dialogs'
import { onBackPress, onHide, onPullDownRefresh, onShow, useCallState, useClosePage, useQuery } from './page'
import {
  closePages,
  goBack,
  openAddress,
  openPage,
  openAddressAndDropTaps,
  registerPages,
  replacePage,
  restartAt,
  setHome,
} from './navigate'
import type { PagePath } from './routes'
import { markPage, stack } from './stack'

const leaveApp = vi.hoisted(() => vi.fn())
vi.mock('@/platform/app', () => ({
  leaveApp,
  canLeaveApp: true,
  ensureHistoryEntry: () => {},
  launchAddress: () => '',
  forgetLaunchAddress: () => {},
}))

const events: string[] = []
/** The ids of the ringing calls. */
const ringing = reactive(new Set<string>())
let handlesBack = false
let close: (delay?: number) => void
let refresh: () => unknown

const page = (name: string) =>
  defineComponent(() => {
    const query = useQuery()
    events.push(`${name} load`)
    onMounted(() => events.push(`${name} ready`))
    onShow(() => events.push(`${name} show`))
    onHide(() => events.push(`${name} hide`))
    onUnmounted(() => events.push(`${name} end`))
    if (name === 'call') useCallState(() => ringing.has(query.id!))
    if (name === 'bill') {
      onBackPress(() => handlesBack)
      onPullDownRefresh(() => refresh())
      close = useClosePage()
    }
    return () => h('p', `${name} ${query.id ?? ''}`)
  })

const load = (name: string) => () => Promise.resolve({ default: page(name) })
let loadCall = load('call')
registerPages({
  '/pages/main/main': load('main'),
  '/sub-package/pages/payment/pay-bill': load('list'),
  '/sub-package/pages/payment/billing-detail': load('bill'),
  '/sub-package/pages/room/room': () => loadCall(),
  '/sub-package/pages/login/login': load('sign-in'),
  '/mine/pages/about/about': () => Promise.reject(new Error('offline')),
  '/mine/pages/voice/voice': () =>
    Promise.resolve({
      default: () => {
        throw new Error('broken page')
      },
    }),
})

const paths = () => stack.map(({ path }) => path.split('/').at(-1))
let app: ReturnType<typeof mount>

beforeEach(async () => {
  app = mount(PageStack)
  await restartAt('/pages/main/main')
  await nextTick()
  events.length = 0
})
afterEach(() => {
  app.unmount()
  vi.useRealTimers()
  leaveApp.mockClear()
})

test('restarting at the main page closes the open dialogs', async () => {
  const answer = showModal({ content: '?' })
  await restartAt('/pages/main/main')
  expect(await answer).toBe(false)
  expect(dialogs).toHaveLength(0)
})

test('a dialog shows only on the page that opened it, and closes with that page', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  const answer = showModal({ content: '?' })
  await openAddress('/sub-package/pages/payment/pay-bill')
  expect(shownDialogs()).toEqual([])
  closePages()
  expect(shownDialogs()).toHaveLength(1)
  closePages()
  expect(await answer).toBe(false)
})

test('closing several pages keeps the one on which a message has arrived', async () => {
  await restartAt('/pages/main/main')
  await openPage('/sub-package/pages/payment/billing-detail')
  await openAddress('/sub-package/pages/payment/pay-bill')
  await openPage('/sub-package/pages/payment/billing-detail')
  closePages(5)
  expect(stack.map(({ path }) => path)).toEqual([
    '/pages/main/main',
    '/sub-package/pages/payment/billing-detail',
  ])
})

test('going back hides the loading indicator, even on the last page', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  for (const height of [2, 1]) {
    expect(stack.length).toBe(height)
    $showLoading('', true)
    $showLoading()
    expect(feedback.loading?.mask).toBe(true)
    goBack()
    expect(feedback.loading).toBeNull()
  }
  expect(leaveApp).not.toHaveBeenCalled()
})

test('a covered page keeps its state, and each page is told once when it shows and hides', async () => {
  await openPage('/sub-package/pages/payment/pay-bill', { id: 7 })
  await nextTick()
  expect(app.text()).toContain('list 7')
  expect(events).toEqual(['main hide', 'list load', 'list ready', 'list show'])
  events.length = 0
  goBack()
  await nextTick()
  await nextTick()
  expect(paths()).toEqual(['main'])
  expect(events.toSorted()).toEqual(['list end', 'list hide', 'main show'])
  events.length = 0
  appVisible.value = false
  await nextTick()
  appVisible.value = true
  await nextTick()
  await nextTick()
  expect(events).toEqual(['main hide', 'main show'])
})

test('only the visible tab of a page is told when the user returns', async () => {
  const shown = ref(0)
  const tabs = ['first', 'second'].map((name) =>
    defineComponent(() => {
      onShow(() => events.push(name))
      return () => name
    }),
  )
  registerPages({
    '/mine/pages/contact-us/contact-us': async () => ({
      default: defineComponent(() => () => h(KeepAlive, () => h(tabs[shown.value]!))),
    }),
  })
  await openPage('/mine/pages/contact-us/contact-us')
  for (const tab of [1, 0, 1]) {
    shown.value = tab
    await nextTick()
  }
  await openPage('/sub-package/pages/payment/pay-bill')
  events.length = 0
  goBack()
  await flushPromises()
  expect(events.filter((name) => !name.startsWith('list'))).toEqual(['second'])
})

test('opens a page on top, in place of the current one, or as the only one', async () => {
  await openPage('/sub-package/pages/payment/pay-bill')
  await replacePage('/sub-package/pages/payment/billing-detail')
  expect(paths()).toEqual(['main', 'billing-detail'])
  await openAddress('sub-package/pages/payment/pay-bill')
  await openAddress('../payment/billing-detail?id=2')
  expect(paths()).toEqual(['main', 'billing-detail', 'pay-bill', 'billing-detail'])
  await restartAt('/pages/main/main')
  expect(paths()).toEqual(['main'])
})

test.each(['/no/such/page', '/mine/pages/about/about', '/mine/pages/vip/recharge'])(
  'a page that cannot be opened changes nothing: %s',
  async (path) => {
    expect(await openAddress(path)).toBe(false)
    expect(paths()).toEqual(['main'])
    expect(events).toEqual([])
  },
)

test('a link to a later step of a process opens the first step', async () => {
  await openAddress('/sub-package/pages/setting-password/setting-password?param={}')
  expect(paths()).toEqual(['main', 'login'])
})

test('a double tap opens one page, and pages open in the order of the taps', async () => {
  const slow: PagePath = '/sub-package/pages/payment/billing-detail'
  await Promise.all([openPage(slow), openPage(slow), openPage('/sub-package/pages/payment/pay-bill')])
  expect(paths()).toEqual(['main', 'billing-detail', 'pay-bill'])
})

test('going back closes a dialog first, then cancels a loading page, then leaves the page', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  await nextTick()
  const answer = showModal({ content: '?' })
  goBack()
  expect(await answer).toBe(false)
  expect(dialogs).toHaveLength(0)

  const opening = openPage('/sub-package/pages/payment/pay-bill')
  goBack()
  const openedAfterAll = openPage('/sub-package/pages/payment/pay-bill')
  expect(await opening).toBe(false)
  expect(await openedAfterAll).toBe(true)
  goBack()

  handlesBack = true
  goBack()
  expect(paths()).toEqual(['main', 'billing-detail'])
  handlesBack = false
  const replacing = replacePage('/sub-package/pages/payment/pay-bill')
  goBack()
  expect(await replacing).toBe(false)
  expect(paths()).toEqual(['main'])
})

describe('while a call rings', () => {
  const call: PagePath = '/sub-package/pages/room/room'
  const list: PagePath = '/sub-package/pages/payment/pay-bill'
  const bill: PagePath = '/sub-package/pages/payment/billing-detail'
  beforeEach(async () => {
    ringing.add('1').add('2')
    await openPage(list)
    await openPage(call, { id: 1 })
    await nextTick()
  })
  afterEach(() => {
    stack.length = 0
    document.body.className = ''
  })

  test.each([
    ['another page opens', () => openPage(bill), ['main', 'pay-bill', 'billing-detail', 'room']],
    ['another page replaces the one below', () => replacePage(bill), ['main', 'billing-detail', 'room']],
    ['the app restarts at another page', () => restartAt(bill), ['billing-detail', 'room']],
    ['the page below closes', () => closePages(), ['main', 'room']],
    ['a second call comes in', () => openPage(call, { id: 2 }), ['main', 'pay-bill', 'room', 'room']],
  ])('a call stays on top when %s', async (_, act, expected) => {
    await act()
    expect(paths()).toEqual(expected)
  })

  test('a link opens its page below the call, which the user can still answer', async () => {
    await openAddressAndDropTaps(bill)
    expect(paths()).toEqual(['main', 'pay-bill', 'billing-detail', 'room'])
    expect(document.body.className).toBe('')
    await openAddressAndDropTaps(`${call}?id=2`)
    expect(document.body.className).toBe('rests')
  })

  test('a step back that was meant for the page below doesn’t reject a call', async () => {
    await openAddressAndDropTaps(`${call}?id=2`)
    goBack()
    expect(stack.at(-1)?.query.id).toBe('2')
  })

  test('other pages’ dialogs wait, and going back ends the call', async () => {
    const answer = showModal({ content: '?' })
    expect(shownDialogs()).toEqual([])
    goBack()
    expect(paths()).toEqual(['main', 'pay-bill'])
    expect(shownDialogs()).toHaveLength(1)
    goBack()
    expect(await answer).toBe(false)
  })

  test('new pages open above the call page once the call is over', async () => {
    ringing.clear()
    await nextTick()
    await openPage(bill)
    expect(paths()).toEqual(['main', 'pay-bill', 'room', 'billing-detail'])
  })

  test('the page below still counts as the current page once the call is over', async () => {
    const isHere = markPage()
    ringing.clear()
    await nextTick()
    expect(isHere()).toBe(true)
    closePages()
    expect(paths()).toEqual(['main', 'room'])
  })

  test('rejecting a second call returns the user to the first', async () => {
    await openPage(call, { id: 2 })
    await nextTick()
    document.body.className = ''
    ringing.delete('2')
    await nextTick()
    expect(stack.at(-1)?.query.id).toBe('1')
    // Otherwise a second tap would hang up the first call, too.
    expect(document.body.className).toBe('rests')
  })
})

test('going back from a call that is the only page opens the main page', async () => {
  ringing.add('1')
  stack.length = 0
  await openPage('/sub-package/pages/room/room', { id: 1 })
  await nextTick()
  setHome(() => '/pages/main/main')
  goBack()
  setHome(() => undefined)
  await vi.waitFor(() => expect(paths()).toEqual(['main']))
})

test('a call opens while another page is still loading, and hides the loading indicator', async () => {
  vi.useFakeTimers()
  let arrive: (() => void) | undefined
  registerPages({
    '/mine/pages/help-documentation/operation-guide': () =>
      new Promise((resolve) => (arrive = () => resolve({ default: page('slow') }))),
  })
  ringing.add('4')
  const opening = openPage('/mine/pages/help-documentation/operation-guide')
  await openPage('/sub-package/pages/room/room', { id: 4 })
  expect(paths()).toEqual(['main', 'room'])
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.loading).toBeNull()
  arrive!()
  await opening
  expect(paths()).toEqual(['main', 'operation-guide', 'room'])
  stack.length = 0
})

test('a slow page shows a loading indicator until the user goes back, and doesn’t delay the next page', async () => {
  vi.useFakeTimers()
  registerPages({ '/mine/pages/help-documentation/operation-guide': () => new Promise(() => {}) })
  void openPage('/mine/pages/help-documentation/operation-guide')
  expect(feedback.loading).toBeNull()
  await vi.advanceTimersByTimeAsync(1000)
  expect(feedback.loading).not.toBeNull()
  goBack()
  expect(feedback.loading).toBeNull()
  expect(await openPage('/sub-package/pages/payment/pay-bill')).toBe(true)
})

test('going back doesn’t cancel a call that is still opening', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  let arrive: (() => void) | undefined
  loadCall = () => new Promise((resolve) => (arrive = () => resolve({ default: page('call') })))
  const calling = openPage('/sub-package/pages/room/room', { id: 3 })
  await vi.waitFor(() => expect(arrive).toBeDefined())
  goBack()
  arrive!()
  expect(await calling).toBe(true)
  expect(paths()).toEqual(['main', 'room'])
})

test('a page that closes before its replacement has loaded isn’t replaced', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  const replacing = replacePage('/sub-package/pages/payment/pay-bill')
  closePages()
  expect(await replacing).toBe(false)
  expect(paths()).toEqual(['main'])
})

test.each([
  ['the user goes back from the only page', goBack],
  ['the only page closes itself', () => closePages()],
])('the main page opens when %s', async (_, leave) => {
  await restartAt('/sub-package/pages/payment/billing-detail')
  setHome(() => '/pages/main/main')
  leave()
  setHome(() => undefined)
  await vi.waitFor(() => expect(paths()).toEqual(['main']))
})

test('the user leaves the app by going back twice within 2 seconds on the last page', () => {
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout'] })
  vi.advanceTimersByTime(10000)
  goBack()
  expect(feedback.toast).not.toBeNull()
  vi.advanceTimersByTime(2500)
  goBack()
  expect(leaveApp).not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  goBack()
  expect(leaveApp).toHaveBeenCalledOnce()
  expect(paths()).toEqual(['main'])
})

test.each(['gone back', 'gone on'])(
  'a page that closes itself after a delay closes no other page once the user has %s',
  async (way) => {
    await openPage('/sub-package/pages/payment/billing-detail')
    await nextTick()
    vi.useFakeTimers()
    close(1000)
    if (way === 'gone back') goBack()
    await openPage('/sub-package/pages/payment/pay-bill')
    vi.advanceTimersByTime(1000)
    expect(paths()).toEqual(['main', 'pay-bill'])
  },
)

test('the pull-to-refresh indicator stops when the refresh has ended or failed', async () => {
  const pull = async () => {
    stack.at(-1)!.refreshing = true
    app.findAllComponents({ name: 'van-pull-refresh' }).at(-1)!.vm.$emit('refresh')
    await flushPromises()
    return stack.at(-1)!.refreshing
  }
  expect(await pull()).toBe(false)
  await openPage('/sub-package/pages/payment/billing-detail')
  await nextTick()
  refresh = () => new Promise(() => {})
  expect(await pull()).toBe(true)
  refresh = () => Promise.reject(new Error('broken refresh'))
  expect(await pull()).toBe(false)
  expect(feedback.toast?.title).toBe('应用异常')
  refresh = () => Promise.reject(new TypeError('Failed to fetch dynamically imported module: /assets/aes.js'))
  expect(await pull()).toBe(false)
  expect(feedback.toast?.title).toBe('网络已断开')
})

test('the user is told of an error in one page, and other pages keep working', async () => {
  await openPage('/mine/pages/voice/voice')
  await nextTick()
  expect(feedback.toast?.title).toContain('应用异常')
  goBack()
  await openPage('/sub-package/pages/payment/pay-bill')
  await nextTick()
  expect(app.text()).toContain('list')
})
