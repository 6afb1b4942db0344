import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import { markSeen, usePrompts } from './prompts'

const announcement = {
  id: 8001,
  communityId: 201,
  title: '停水通知',
  content: '<p>明天停水</p>',
  updateTime: '2026-03-02 09:00:00',
}

beforeEach(() => {
  store('userInfo', {})
  store('privacyPolicyDate', '2026-01-01')
})

test('an announcement shows until it has been seen, and again when it has changed', () => {
  const shown = (updateTime: string, isSeen = true) => {
    const { prompt, readHome } = usePrompts()
    const changed = { ...announcement, updateTime }
    readHome({ appAnnmList: { list: [changed] } })
    if (isSeen) markSeen(changed)
    return !!prompt.value
  }
  expect(shown('2026-03-02 09:00:00', false)).toBe(true)
  expect(shown('2026-03-02 09:00:00')).toBe(true)
  expect(shown('2026-03-02 09:00:00')).toBe(false)
  expect(shown('2026-03-02 09:30:00')).toBe(true)
})

test('an open announcement stays when the home data reloads, but not when the community changes', () => {
  const { prompt, readHome } = usePrompts()
  const home = { appAnnmList: { list: [announcement] } }
  readHome(home)
  markSeen(announcement)
  readHome(home)
  expect(prompt.value).toBeDefined()
  readHome({})
  expect(prompt.value).toBeUndefined()
})

test('a new privacy policy shows before announcements, and only to users who accepted an earlier one', () => {
  const home = { platformConfig: { privacyPolicyDate: '2026-02-01' }, appAnnmList: { list: [announcement] } }
  const { prompt, close, readHome } = usePrompts()
  readHome(home)
  expect(prompt.value?.kind).toBe('privacy')
  close()
  expect(prompt.value?.kind).toBe('announcement')

  store('privacyPolicyDate', undefined)
  const fresh = usePrompts()
  fresh.readHome({ platformConfig: home.platformConfig })
  expect(fresh.prompt.value).toBeUndefined()
})

test.each([
  [{ code: 0, data: { versionNum: '6.0', updateType: 0 } }, true],
  [{ code: 0, data: { versionNum: '6.0', updateType: 2 } }, true],
  [{ code: 0, data: { versionNum: '6.0', updateType: 1 } }, false],
  [{ code: 0, data: null }, false],
  [{ code: 5, msg: '已是最新版本' }, false],
])('the reply %j offers the user an update: %s', async (reply, isOffered) => {
  startServer().answer('checkNewest', reply)
  const { prompt, checkAppVersion } = usePrompts()
  await checkAppVersion()
  await flushPromises()
  expect(!!prompt.value).toBe(isOffered)
})
