import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { nextTick, type SetupContext } from 'vue'
import { $onfire } from '@/common/onfire'
import { openNearestDoor } from '@/features/doors'
import { openAddress, registerPages, restartAt, stack } from '@/navigation'
import { dialogs } from '@/navigation/dialogs'
import PageStack from '@/navigation/PageStack.vue'
import { removeStored, store } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { $editUserInfo, currentCommunity } from '@/records'
import { startServer } from '@/test/server'
import { pages } from '../routes'
import { slots } from '../tabs'

vi.mock('@/features/doors', () => ({ openNearestDoor: vi.fn() }))
// Preload them: loading takes longer than the tests wait.
await Promise.all([pages['/pages/main/main']!(), slots[1]!.tab!(), slots[4]!.tab!()])

const doors = '/sub-package1/pages/open-door-mobile-phone/openDoorMobilePhone'
let server: ReturnType<typeof startServer>

beforeEach(() => {
  vi.mocked(openNearestDoor).mockClear()
  server = startServer('1001')
  removeStored('homeInfo', 'communityId')
  registerPages({
    ...pages,
    '/sub-package/pages/login/login': async () => ({ default: { render: () => 'sign in' } }),
    [doors]: async () => ({ default: { render: () => 'doors' } }),
  })
})

async function open(query?: Record<string, unknown>) {
  const app = mount(PageStack, { attachTo: document.body })
  await restartAt('/pages/main/main', query)
  return app
}

test('a link to open a door leads to the doors page, but opens no door by itself', async () => {
  const paths = () => stack.map(({ path }) => path)
  const app = await open({ showTabBarId: 0, scan: 1 })
  await vi.waitFor(() => expect(paths()).toEqual(['/pages/main/main', doors]))
  $onfire.fire('selectCommunityEvent', { id: '202' })
  await vi.waitFor(() => expect(app.text()).toContain('河畔科技园'))
  expect(paths()).toHaveLength(2)
  expect(openNearestDoor).not.toHaveBeenCalled()
})

test('the app asks the user before a link switches to another community', async () => {
  $editUserInfo('currentCommunity', server.state.communities[0])
  store('communityId', '201')
  const app = mount(PageStack, { attachTo: document.body })
  await openAddress('/pages/main/main?communityId=202', 'reLaunch')
  await vi.waitFor(() => expect(dialogs[0]?.modal?.content).toBe('河畔科技园'))
  expect(currentCommunity()?.id).toBe('201')
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(app.text()).toContain('河畔科技园'))
  expect(currentCommunity()?.id).toBe('202')
})

test('the nearest door opens automatically only when the user starts the app themselves', async () => {
  store('isOpenQuickDoorOpen', true)
  store('communityId', '201')
  $editUserInfo('currentCommunity', server.state.communities[0])
  await open()
  await wait(1100)
  await openAddress('/pages/main/main?startsApp=1', 'reLaunch')
  await wait(1100)
  expect(openNearestDoor).not.toHaveBeenCalled()
  await restartAt('/pages/main/main', { startsApp: 1 })
  await vi.waitFor(() => expect(openNearestDoor).toHaveBeenCalled())
  removeStored('isOpenQuickDoorOpen')
})

test('while a community loads, the home tab shows neither another one’s menu nor “no community”', async () => {
  const app = await open()
  const shows = (...texts: string[]) =>
    vi.waitFor(() => texts.forEach((text) => expect(app.text()).toContain(text)))
  await vi.waitFor(() => expect(app.find('.home-tab').exists()).toBe(true))
  expect(app.text()).not.toContain('暂未绑定小区')
  await shows('枫林小区', '访客授权')

  server.offline = true
  $editUserInfo('currentCommunity', server.state.communities[1])
  $onfire.fire('selectCommunityEvent', { id: '202' })
  await nextTick()
  expect(app.text()).not.toContain('访客授权')
  await shows('河畔科技园', '加载失败')

  server.offline = false
  const again = app.findAll('button').find((button) => button.text() === '加载失败')!
  await again.trigger('click')
  await shows('河畔科技园', '共享空间')
})

test('new users can join a community even if the server refuses them home data', async () => {
  server.state.memberships = []
  server.refuse('getHomePageData')
  const app = await open()
  await vi.waitFor(() => expect(app.text()).toMatch(/暂未绑定小区去申请.*我的房屋/))
})

test('the parking tab names the new community while that is loading', async () => {
  const app = await open({ showTabBarId: 1 })
  await vi.waitFor(() => expect(app.text()).toContain('枫林小区'))
  server.offline = true
  $editUserInfo('currentCommunity', server.state.communities[1])
  $onfire.fire('selectCommunityEvent', { id: '202' })
  await nextTick()
  expect(app.text()).toContain('河畔科技园')
  app.unmount()
})

test('without a sign-in, the main page opens the sign-in page and sends no requests', async () => {
  store('userInfo', undefined)
  await open()
  await vi.waitFor(() => expect(stack.map(({ path }) => path)).toEqual(['/sub-package/pages/login/login']))
  expect(server.asked).toEqual([])
})

test('a tab doesn’t reload when the user returns to it within three seconds', async () => {
  const app = await open({ showTabBarId: 4 })
  await vi.waitFor(() => expect(app.text()).toContain('13800000001'))
  const [home, mine] = [0, 4].map((slot) => app.findAll('.tab-bar button')[slot]!)
  const countBanners = () => server.asked.filter((path) => path.includes('getOmMaterial')).length
  for (const tab of [home!, mine!, home!]) {
    await tab.trigger('click')
    await vi.waitFor(() => expect(tab.attributes('aria-current')).toBe('page'))
  }
  await vi.waitFor(() => expect(app.text()).toContain('访客授权'))
  expect(countBanners()).toBe(1)
})

test('a tab shows the latest records even if the user returns to it within three seconds', async () => {
  const release = server.hold('getHomePageData')
  const app = await open()
  const shows = (text: string) => vi.waitFor(() => expect(app.text()).toContain(text))
  await shows('枫林小区')
  const [home, parking] = app.findAll('.tab-bar button')
  await parking!.trigger('click')
  await shows('枫林小区发票')
  await home!.trigger('click')
  release()
  await shows('访客授权')
  await parking!.trigger('click')
  await shows('枫林小区我是商户')
  await home!.trigger('click')
  await shows('访客授权')
  $editUserInfo('currentCommunity', server.state.communities[1])
  $onfire.fire('selectCommunityEvent', { id: '202' })
  await shows('共享空间')
  await parking!.trigger('click')
  await shows('河畔科技园我是商户')
})

test('a tap on a tab doesn’t start the loading over', async () => {
  const release = server.hold('getHomePageData')
  const app = await open()
  const shows = (text: string) => vi.waitFor(() => expect(app.text()).toContain(text))
  await shows('枫林小区')
  const countLists = () => server.asked.filter((path) => path.includes('getCommunityList')).length
  const before = countLists()
  await app.findAll('.tab-bar button')[1]!.trigger('click')
  await shows('发票')
  release()
  await shows('我是商户')
  expect(countLists()).toBe(before)
})

test('a visit to the parking tab renews the records, but loads its banners only once', async () => {
  const app = await open()
  await vi.waitFor(() => expect(app.text()).toContain('青山大米'))
  server.asked.length = 0
  const count = (part: string) => server.asked.filter((path) => path.includes(part)).length
  await app.findAll('.tab-bar button')[1]!.trigger('click')
  await vi.waitFor(() => expect(count('getHomePageData')).toBe(1))
  await wait(100)
  expect(count('getOmMaterial')).toBe(1)
})

test('a tab that failed to load loads on the next tap', async () => {
  const init = vi.fn()
  const loaded = {
    default: { setup: (_: object, { expose }: SetupContext) => expose({ init }), render: () => null },
  }
  vi.spyOn(slots[1]!, 'tab').mockRejectedValueOnce(new Error('no connection')).mockResolvedValue(loaded)
  const app = await open()
  await vi.waitFor(() => expect(app.text()).toContain('青山大米'))
  const parking = app.findAll('.tab-bar button')[1]!
  await parking.trigger('click')
  await vi.waitFor(() => expect(parking.attributes('aria-current')).toBeUndefined())
  await parking.trigger('click')
  await vi.waitFor(() => expect(init).toHaveBeenCalled())
})
