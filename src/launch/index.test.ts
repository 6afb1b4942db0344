import { beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { readStored, store } from '@/platform/storage'
import { openFirstPage } from '.'

const launch = vi.hoisted(() => ({ address: '' }))
vi.mock('@/platform/app', async (original) => ({
  ...(await original<object>()),
  launchAddress: () => launch.address,
}))
beforeEach(() => {
  vi.restoreAllMocks()
  launch.address = ''
})

test.each([
  ['', '{"siteId":"2A0000FF"}', { siteId: '2A0000FF' }],
  ['', '"2A0000FF"', undefined],
  ['', '{', undefined],
  ['token', '{"siteId":"2A0000FF"}', undefined],
])(
  'stores a link’s extra data only while nobody is signed in: token “%s”, data %s',
  async (accessToken, extraData, stored) => {
    store('userInfo', { accessToken })
    store('extraData', { siteId: 'of the link before' })
    launch.address = `/sub-package/pages/login/login?extraData=${encodeURIComponent(extraData)}`
    await openFirstPage()
    expect(readStored('extraData')).toEqual(stored)
  },
)

test('the app doesn’t follow a link that could fill the phone’s storage', async () => {
  store('userInfo', { accessToken: '' })
  launch.address = `/sub-package/pages/login/login?extraData=${encodeURIComponent(`{"x":"${'x'.repeat(30_000)}"}`)}`
  await openFirstPage()
  expect(readStored('extraData')).toBeUndefined()
})

test('a tab follows a sign-out in another tab, but keeps its own community', async () => {
  await openFirstPage()
  const currentCommunity = { id: '201', name: '枫林小区' }
  store('userInfo', { id: '1001', accessToken: 'token', currentCommunity })
  store('homeInfo', { currentCommunity })
  const restartAt = vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  const change = (key: string, record: object | null) => {
    const newValue = record && JSON.stringify(record)
    window.dispatchEvent(new StorageEvent('storage', { key: `hestrel.${key}`, newValue }))
    return readStored(key)
  }
  const other = { currentCommunity: { id: '202' } }
  expect(change('userInfo', { id: '1001', accessToken: 'token', nickname: 'new', ...other })).toEqual({
    id: '1001',
    accessToken: 'token',
    nickname: 'new',
    currentCommunity,
  })
  expect(change('homeInfo', other)).toEqual({ currentCommunity })
  expect(restartAt).not.toHaveBeenCalled()
  expect([change('homeInfo', null), change('userInfo', null)]).toEqual([undefined, undefined])
  expect(restartAt).toHaveBeenCalledWith('/pages/main/main')
})

test('a tab keeps its charging site if the operator has no community of their own', async () => {
  await openFirstPage()
  store('userInfo', { id: '1001', accessToken: 'token', chargingSite: { id: '201', name: '枫林小区' } })
  const other = { id: '1001', accessToken: 'token', chargingSite: { id: '202', name: '办公园区' } }
  const newValue = JSON.stringify(other)
  window.dispatchEvent(new StorageEvent('storage', { key: 'hestrel.userInfo', newValue }))
  expect(readStored('userInfo')?.chargingSite?.id).toBe('201')
})

test.each([
  ['the same user', '{"accessToken":"token"}', 0],
  ['nobody', null, 1],
  ['another user', '{"accessToken":"of the next user"}', 1],
])('after a step back to the app, its page reloads if needed: %s is signed in', (_, record, times) => {
  store('userInfo', { accessToken: 'token' })
  const reload = vi.spyOn(location, 'reload').mockReturnValue()
  if (record) localStorage.setItem('hestrel.userInfo', record)
  else localStorage.removeItem('hestrel.userInfo')
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }))
  expect(reload).toHaveBeenCalledTimes(times)
})

test('a page reload doesn’t count as a start of the app, which may open a door', async () => {
  sessionStorage.clear()
  store('userInfo', { accessToken: 'token' })
  const restartAt = vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  await openFirstPage()
  await openFirstPage()
  expect(restartAt.mock.calls.map(([, values]) => values?.startsApp)).toEqual([1, undefined])
})

test('data that waits for a sign-in survives a page reload, but not the next start of the app', async () => {
  vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)
  sessionStorage.setItem('isLoaded', '1')
  store('extraData', { devSn: '417' })
  await openFirstPage()
  expect(readStored('extraData')).toEqual({ devSn: '417' })
  sessionStorage.clear()
  await openFirstPage()
  expect(readStored('extraData')).toBeUndefined()
})
