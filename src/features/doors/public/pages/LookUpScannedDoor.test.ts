import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { $onfire } from '@/common/onfire'
import { setLocale } from '@/locale'
import {
  closePages,
  openAddress,
  openPage,
  registerPages,
  stack,
  currentPage,
  type PagePath,
} from '@/navigation'
import { removeStored, store } from '@/platform/storage'
import { appVisible } from '@/platform/visibility'
import { $removeUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { pages } from '../../routes'
import { getDataByVirtualSn } from '../publicDoor'

const phone = vi.hoisted(() => ({ isBrowser: false }))
vi.mock(import('@/platform/makerPlugins'), async (actual) => ({
  ...(await actual()),
  get hasMakerPlugins() {
    return !phone.isBrowser
  },
}))

await setLocale('zh-CN')
registerPages(pages)

const landing: PagePath = '/public-page/pages/open-door/open-door'
const opener: PagePath = '/public-page/pages/open-door/click-open-door'
const registration: PagePath = '/public-page/pages/open-door/personnel-registration'
// Preload the pages: loading them takes longer than the tests wait.
await Promise.all([landing, opener, registration].map((path) => pages[path]!()))

const opening = '/sqDoor/app/openDoor'
let server: ReturnType<typeof startServer>

beforeEach(() => {
  phone.isBrowser = false
  server = startServer('1001')
  store('pxyDevInfo', { virtualSn: '8800000001', devSn: '1700000001', isSupportNetwork: 1 })
})

const openings = () => server.asked.filter((path) => path === opening).length

// Waits long enough for an opening to be sent.
async function settle() {
  await vi.waitFor(() => expect(currentPage()!.path).toBe(opener))
  for (let turn = 0; turn < 5; turn++) await flushPromises()
}

test.each<[string, PagePath, Record<string, unknown>]>([
  ['to a scanned code', landing, { scene: '8800000001' }],
  ['to the opening page', opener, { scene: '8800000001', userType: '0101' }],
  ['with an unreadable error', opener, { scene: '8800000001', userType: '0101', err: '{' }],
])('a link %s shows the door, and opens it only on a tap', async (_, path, values) => {
  const app = await openAsPage({ render: () => null })
  await openAddress(`${path}?${new URLSearchParams(values as Record<string, string>)}`)
  await settle()
  expect(openings()).toBe(0)
  expect(app.text()).toContain('SN: 8800000001')
  expect(app.text()).not.toMatch(/开门(失败|成功)/)

  await app.find('.bottom-bar button').trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  expect(openings()).toBe(1)
})

test('a browser doesn’t call an opening a failure if a gateway’s page replaces the answer', async () => {
  phone.isBrowser = true
  const app = await openAsPage({ render: () => null })
  await openAddress(`${landing}?scene=8800000001`)
  await settle()
  const answer = fetch
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    const response = await answer(address, init)
    return address.includes(opening) ? new Response('<h1>504</h1>', { status: 504 }) : response
  })
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain('服务错误'))
  expect(openings()).toBe(1)
  expect(app.text()).not.toContain('开门失败')
})

test.each([registration, opener])(
  'a link to %s doesn’t show the door that another user has scanned',
  async (path) => {
    removeStored('userInfo')
    const app = await openAsPage({ render: () => null })
    await openAddress(path)
    await settle()
    expect(app.text()).toContain('开门失败')
    expect(app.text()).not.toMatch(/8800000001|1700000001/)
  },
)

test('a code scanned in the app opens its door at once', async () => {
  const app = await openAsPage({ render: () => null })
  await openPage(landing, { scene: '8800000001' })
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  expect(openings()).toBe(1)
})

test('a resident opens the door again from the same page, but not after losing access', async () => {
  const app = await openAsPage({ render: () => null })
  await openPage(landing, { scene: '8800000001' })
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  const page = currentPage()
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(openings()).toBe(2))
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  $removeUserInfo()
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain('暂无权限'))
  expect(currentPage()).toBe(page)
  // They may still pass as a visitor.
  await vi.waitFor(() => expect(app.find('.open').attributes('disabled')).toBeUndefined())
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(currentPage()?.path).toBe(registration))
  expect(openings()).toBe(2)
})

test('after a failed lookup, the door stays shut when the user returns to the app', async () => {
  const app = await openAsPage({ render: () => null })
  server.offline = true
  await openPage(landing, { scene: '8800000001' })
  await vi.waitFor(() => expect(app.text()).toContain('网络异常'))
  appVisible.value = false
  await flushPromises()
  server.offline = false
  appVisible.value = true
  await settle()
  expect(openings()).toBe(0)
})

test('a code scanned long ago opens no door if the server no longer knows it', async () => {
  const app = await openAsPage({ render: () => null })
  server.state.doorCodes = [{ virtualSn: '2', devSn: '1700000002' }]
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3600_000)
  await openPage(opener, { userType: '0201' })
  await vi.waitFor(() => expect(app.text()).toContain('开门失败'))
  later.mockRestore()
  expect(openings()).toBe(0)
})

test('a newly bound code opens its own door once, and no door scanned earlier', async () => {
  await openAsPage({ render: () => null })
  server.state.doorCodes.push({ virtualSn: '2', devSn: '1700000002' })
  for (const [at, scene] of ['8800000001', '2', '2'].entries()) {
    await openPage(landing, { scene })
    await vi.waitFor(() => expect(openings()).toBe(at + 1))
  }
  $onfire.fire('EventReopen', { virtualSn: '2' })
  await settle()
  expect(openings()).toBe(4)
})

test('a stranger must register before the door opens, even if the code was refused at first', async () => {
  $removeUserInfo()
  const app = await openAsPage({ render: () => null })
  await openPage(landing, { scene: '3' })
  await vi.waitFor(() => expect(app.text()).toContain('开门失败'))
  server.state.doorCodes.push({ virtualSn: '3', devSn: '1700000001' })
  await app.find('.bottom-bar button').trigger('click')
  await vi.waitFor(() => expect(currentPage()!.path).toBe(registration))
  await vi.waitFor(() => expect(app.text()).toContain('选择后开门：小区东门'))
  expect(openings()).toBe(0)
})

test('a stranger who goes back to an earlier code opens that code’s door, not the latest one', async () => {
  $removeUserInfo()
  const app = await openAsPage({ render: () => null })
  for (const scene of ['8800000001', '8800000006']) {
    const below = stack.length
    await openPage(landing, { scene })
    await vi.waitFor(() => expect(stack[below]!.path).toBe(registration))
  }
  closePages()
  await flushPromises()
  await app.findAll('.page').at(-1)!.findAll('.van-cell').at(-1)!.trigger('click')
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  expect(app.text()).toContain('门禁设备: 小区东门(1700000001)')
})

test('a courier must register again the next day, even if the page is still open', async () => {
  $removeUserInfo()
  const app = await openAsPage({ render: () => null })
  await getDataByVirtualSn('8800000001')
  await openPage(opener, { userType: '0201', scene: '8800000001' })
  await vi.waitFor(() => expect(app.text()).toContain('开门成功!'))
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 86_400_000)
  await app.find('.bottom-bar button').trigger('click')
  await vi.waitFor(() => expect(currentPage()!.path).toBe(registration))
  later.mockRestore()
  expect(openings()).toBe(1)
})

test('a stranger can open the door only while it admits their identity', async () => {
  $removeUserInfo()
  const app = await openAsPage({ render: () => null })
  await getDataByVirtualSn('8800000001')
  server.state.doorCodes.find(({ virtualSn }) => virtualSn === '8800000001')!.isSupportVis = 0
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 3600_000)
  await openPage(opener, { userType: '0401', scene: '8800000001' })
  await vi.waitFor(() => expect(app.text()).toContain('暂无权限'))
  expect(openings()).toBe(0)
  await openPage(opener, { userType: '0201', scene: '8800000001' })
  await vi.waitFor(() => expect(openings()).toBe(1))
  later.mockRestore()
})

test('a rider goes back to a door and opens it, although the next one doesn’t admit their company', async () => {
  $removeUserInfo()
  const app = await openAsPage({ render: () => null })
  await getDataByVirtualSn('8800000001')
  await openPage(opener, { userType: '0301', scene: '8800000001' })
  await vi.waitFor(() => expect(openings()).toBe(1))
  const below = stack.length
  await openPage(landing, { scene: '8800000002' })
  await vi.waitFor(() => expect(stack[below]!.path).toBe(registration))
  closePages()
  await settle()
  await vi.waitFor(() => expect(app.find('.open').attributes('disabled')).toBeUndefined())
  await app.find('.open').trigger('click')
  await vi.waitFor(() => expect(openings()).toBe(2))
  expect(currentPage()!.path).toBe(opener)
})
