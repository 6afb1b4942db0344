import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import NotificationSettings from './NotificationSettings.vue'

const server = vi.fn<(address: string) => Promise<Response>>()
const read = { noticeOmProductTg: 0, noticeOmNews: 1, isPersonalityAdRecommend: 1 }

beforeEach(() => {
  vi.stubGlobal('fetch', server)
  store('userInfo', { accessToken: 'token', phone: '13800000001' })
  store('loginAgreePrivacyPolicy', true)
  server.mockReset()
})

async function open() {
  const app = await openAsPage(NotificationSettings)
  await flushPromises()
  const [, calls] = app.findAll('[role=switch]')
  return { calls: calls!, isOn: () => calls!.attributes('aria-checked') === 'true' }
}
const refusal = { code: 5, msg: '系统繁忙' }

test('the page shows no switches until the settings have loaded', async () => {
  server.mockImplementation(async () => Response.json(refusal))
  const app = await openAsPage(NotificationSettings)
  const again = () => app.findAll('button').find((button) => button.text() === '加载失败')
  await vi.waitFor(() => expect(again()).toBeTruthy())
  expect(app.findAll('[role=switch]')).toEqual([])
  server.mockImplementation(async () => Response.json({ code: 0, data: read }))
  await again()!.trigger('click')
  await vi.waitFor(() => expect(app.findAll('[role=switch]')).toHaveLength(2))
})

test.each([
  [{ code: 0, msg: '', data: {} }, true, false],
  [refusal, false, true],
])('a switch moves only if the server accepts the change: %j', async (reply, moves, mayCall) => {
  server.mockImplementation(async (address) =>
    Response.json(address.includes('getByPhone') ? { code: 0, data: read } : reply),
  )
  const { calls, isOn } = await open()
  expect(isOn()).toBe(false)
  await calls.trigger('click')
  await flushPromises()
  expect(isOn()).toBe(moves)
  expect(readStored('loginAgreePrivacyPolicy')).toBe(mayCall)
  const sent = new URLSearchParams(server.mock.lastCall![0].split('?')[1])
  expect(Object.fromEntries(sent)).toMatchObject({ noticeOmProductTg: '0', isNotCallRoom: '1' })
})

test.each([undefined, true])(
  'the do-not-disturb switch shows the server’s setting if the phone has stored %s',
  async (mayCall) => {
    store('loginAgreePrivacyPolicy', mayCall)
    server.mockImplementation(async (address) => {
      const isHome = address.includes('getHomePageData')
      return Response.json({ code: 0, data: isHome ? { platformConfig: { isNotCallRoom: 1 } } : read })
    })
    const { isOn } = await open()
    expect(isOn()).toBe(true)
  },
)

test('after a lost answer, the do-not-disturb switch shows the server’s setting', async () => {
  let isNotCallRoom = 0
  server.mockImplementation(async (address) => {
    if (address.includes('siteNotice')) {
      isNotCallRoom = 1
      throw new TypeError('Failed to fetch')
    }
    const isHome = address.includes('getHomePageData')
    return Response.json({ code: 0, data: isHome ? { platformConfig: { isNotCallRoom } } : read })
  })
  const { calls, isOn } = await open()
  expect(isOn()).toBe(false)
  await calls.trigger('click')
  await vi.waitFor(() => expect(isOn()).toBe(true))
  expect(readStored('loginAgreePrivacyPolicy')).toBe(false)
})

test('while one switch saves, the other is locked, and changing it later keeps the first change', async () => {
  server.mockImplementation(async (address) =>
    Response.json({ code: 0, data: address.includes('getByPhone') ? read : {} }),
  )
  const app = await openAsPage(NotificationSettings)
  await flushPromises()
  const [advertising, calls] = app.findAll('[role=switch]')
  await calls!.trigger('click')
  await advertising!.trigger('click')
  await flushPromises()
  await advertising!.trigger('click')
  await flushPromises()
  const states = app.findAll('[role=switch]').map((one) => one.attributes('aria-checked'))
  expect(states).toEqual(['false', 'true'])
})
