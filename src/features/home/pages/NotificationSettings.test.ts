import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { readStored, store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import NotificationSettings from './NotificationSettings.vue'

const stored = { noticeOmProductTg: 0, noticeOmNews: 1, isPersonalityAdRecommend: 1, isNotCallRoom: 0 }
let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1001')
  server.state.notices['1001'] = stored
  store('loginAgreePrivacyPolicy', true)
})

async function open() {
  const app = await openAsPage(NotificationSettings)
  await flushPromises()
  const [, calls] = app.findAll('[role=switch]')
  return { calls: calls!, isOn: () => calls!.attributes('aria-checked') === 'true' }
}

test('the page shows no switches until the settings have loaded', async () => {
  const accept = server.refuse('getByPhone')
  const app = await openAsPage(NotificationSettings)
  const again = () => app.findAll('button').find((button) => button.text() === '加载失败')
  await vi.waitFor(() => expect(again()).toBeTruthy())
  expect(app.findAll('[role=switch]')).toEqual([])
  accept()
  await again()!.trigger('click')
  await vi.waitFor(() => expect(app.findAll('[role=switch]')).toHaveLength(2))
})

test.each([
  ['moves if the server accepts the change', true],
  ['stays if the server refuses the change', false],
])('a switch %s', async (_, isAccepted) => {
  if (!isAccepted) server.refuse('siteNotice')
  const { calls, isOn } = await open()
  expect(isOn()).toBe(false)
  await calls.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(isAccepted ? '修改成功' : '系统繁忙'))
  await flushPromises()
  expect(isOn()).toBe(isAccepted)
  expect(readStored('loginAgreePrivacyPolicy')).toBe(!isAccepted)
  expect(server.state.notices['1001']).toEqual({ ...stored, isNotCallRoom: Number(isAccepted) })
})

test.each([undefined, true])(
  'the do-not-disturb switch shows the server’s setting if the phone has stored %s',
  async (mayCall) => {
    store('loginAgreePrivacyPolicy', mayCall)
    server.state.notices['1001'] = { ...stored, isNotCallRoom: 1 }
    const { isOn } = await open()
    expect(isOn()).toBe(true)
  },
)

test('after a lost answer, the do-not-disturb switch shows the server’s setting', async () => {
  server.lose('siteNotice')
  const { calls, isOn } = await open()
  expect(isOn()).toBe(false)
  await calls.trigger('click')
  await vi.waitFor(() => expect(isOn()).toBe(true))
  expect(readStored('loginAgreePrivacyPolicy')).toBe(false)
})

test('while one switch saves, the other is locked, and changing it later keeps the first change', async () => {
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
