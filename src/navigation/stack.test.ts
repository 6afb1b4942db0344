import { flushPromises, mount } from '@vue/test-utils'
import { defineComponent, h, KeepAlive, nextTick, onMounted, onUnmounted, reactive, ref } from 'vue'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { appVisible } from '@/platform/visibility'
import PageStack from './PageStack.vue'
import { $showLoading, dialogs, feedback, showModal } from './dialogs'
import { onBackPress, onHide, onPullDownRefresh, onShow, useCallState, useClosePage, useQuery } from './page'
import {
  closePages,
  goBack,
  markPage,
  openAddress,
  openDialogs,
  openPage,
  openUnasked,
  registerPages,
  replacePage,
  restartAt,
  setHome,
  stack,
} from './stack'
import type { PagePath } from './routes'

const left = vi.hoisted(() => vi.fn())
vi.mock('@/platform/app', () => ({
  leaveApp: left,
  guardBack: () => {},
  launchAddress: () => '',
  forgetLaunchAddress: () => {},
}))

const events: string[] = []
/** The ids of the ringing calls. */
const ringing = reactive(new Set<string>())
let takesBack = false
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
      onBackPress(() => takesBack)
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
  left.mockClear()
})

test('a restart takes the open questions of the pages before with it', async () => {
  const answer = showModal({ content: '?' })
  await restartAt('/pages/main/main')
  expect(await answer).toBe(false)
  expect(dialogs).toHaveLength(0)
})

test('a question shows at the page that asked, and ends with it', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  const answer = showModal({ content: '?' })
  await openAddress('/sub-package/pages/payment/pay-bill')
  expect(openDialogs()).toEqual([])
  closePages()
  expect(openDialogs()).toHaveLength(1)
  closePages()
  expect(await answer).toBe(false)
})

test('whoever steps back doesn’t wait for what the page was doing, be it the last one', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  for (const height of [2, 1]) {
    expect(stack.length).toBe(height)
    $showLoading('', true)
    $showLoading()
    expect(feedback.loading?.mask).toBe(true)
    goBack()
    expect(feedback.loading).toBeNull()
  }
  expect(left).not.toHaveBeenCalled()
})

test('pages below keep their state, and each hears of its coming and going once', async () => {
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

test('of the tabs that a page keeps, the one that shows hears of the user’s return', async () => {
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

test('opening on top, in place and anew', async () => {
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

test('a link to a later step begins at the first', async () => {
  await openAddress('/sub-package/pages/setting-password/setting-password?param={}')
  expect(paths()).toEqual(['main', 'login'])
})

test('two quick taps open one page, and pages open in the order asked for', async () => {
  const slow: PagePath = '/sub-package/pages/payment/billing-detail'
  await Promise.all([openPage(slow), openPage(slow), openPage('/sub-package/pages/payment/pay-bill')])
  expect(paths()).toEqual(['main', 'billing-detail', 'pay-bill'])
})

test('a step back goes to what lies on top: a dialog, a page on its way, the page itself, the stack', async () => {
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

  takesBack = true
  goBack()
  expect(paths()).toEqual(['main', 'billing-detail'])
  takesBack = false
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
  afterEach(() => void (stack.length = 0))

  test.each([
    ['opens', () => openPage(bill), ['main', 'pay-bill', 'billing-detail', 'room']],
    ['replaces its own', () => replacePage(bill), ['main', 'billing-detail', 'room']],
    ['begins anew', () => restartAt(bill), ['billing-detail', 'room']],
    ['closes', () => closePages(), ['main', 'room']],
    ['calls, too, covers it', () => openPage(call, { id: 2 }), ['main', 'pay-bill', 'room', 'room']],
  ])('a page that %s leaves it in sight', async (_, act, left) => {
    await act()
    expect(paths()).toEqual(left)
  })

  test('a link opens below it, and the call can still be answered', async () => {
    await openUnasked(bill)
    expect(paths()).toEqual(['main', 'pay-bill', 'billing-detail', 'room'])
    expect(document.body.className).toBe('')
    await openUnasked(`${call}?id=2`)
    expect(document.body.className).toBe('rests')
  })

  test('questions wait for its end, and the step back is its own', async () => {
    const answer = showModal({ content: '?' })
    expect(openDialogs()).toEqual([])
    goBack()
    expect(paths()).toEqual(['main', 'pay-bill'])
    expect(openDialogs()).toHaveLength(1)
    goBack()
    expect(await answer).toBe(false)
  })

  test('once it is over, pages cover it', async () => {
    ringing.clear()
    await nextTick()
    await openPage(bill)
    expect(paths()).toEqual(['main', 'pay-bill', 'room', 'billing-detail'])
  })

  test('once it is over, the user is still at the page below it', async () => {
    const isHere = markPage()
    ringing.clear()
    await nextTick()
    expect(isHere()).toBe(true)
    closePages()
    expect(paths()).toEqual(['main', 'room'])
  })

  test('rejecting a second one leads back to the first', async () => {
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

test('a call that is the only page ends with the step back', async () => {
  ringing.add('1')
  stack.length = 0
  await openPage('/sub-package/pages/room/room', { id: 1 })
  await nextTick()
  setHome(() => '/pages/main/main')
  goBack()
  setHome(() => undefined)
  await vi.waitFor(() => expect(paths()).toEqual(['main']))
})

test('a call doesn’t wait for the code of the page that the user has just asked for, nor say that the app does', async () => {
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

test('a page that takes long says so until the user gives it up, and doesn’t hold up the next one', async () => {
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

test('a step back while a call is on its way leaves it on its way', async () => {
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

test('a page that closes before its successor is there has none', async () => {
  await openPage('/sub-package/pages/payment/billing-detail')
  const replacing = replacePage('/sub-package/pages/payment/pay-bill')
  closePages()
  expect(await replacing).toBe(false)
  expect(paths()).toEqual(['main'])
})

test.each([
  ['the step back', goBack],
  ['its own end', () => closePages()],
])('from a page that has none below it %s leads home', async (_, leave) => {
  await restartAt('/sub-package/pages/payment/billing-detail')
  setHome(() => '/pages/main/main')
  leave()
  setHome(() => undefined)
  await vi.waitFor(() => expect(paths()).toEqual(['main']))
})

test('the last page asks for a second step back, soon, before the app is left', () => {
  vi.useFakeTimers({ toFake: ['performance', 'setTimeout'] })
  vi.advanceTimersByTime(10000)
  goBack()
  expect(feedback.toast).not.toBeNull()
  vi.advanceTimersByTime(2500)
  goBack()
  expect(left).not.toHaveBeenCalled()
  vi.advanceTimersByTime(500)
  goBack()
  expect(left).toHaveBeenCalledOnce()
  expect(paths()).toEqual(['main'])
})

test.each(['gone back', 'gone on'])(
  'a page that closes itself later leaves the user alone who has %s',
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

test('pulling a page down ends when the page has done what it does, be it nothing or a failure', async () => {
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

test('an error in one page is told, and the others go on', async () => {
  await openPage('/mine/pages/voice/voice')
  await nextTick()
  expect(feedback.toast?.title).toContain('应用异常')
  goBack()
  await openPage('/sub-package/pages/payment/pay-bill')
  await nextTick()
  expect(app.text()).toContain('list')
})
