import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { $isPermission } from '@/common/access'
import * as navigation from '@/navigation'
import { readStored, store } from '@/platform/storage'
import { currentHomeData, $getHomeInfo, $getUserInfo, type Community } from '@/records'
import { startServer } from '@/test/server'
import { loadRecords } from './loadRecords'

const community = (id: string) => ({ id, name: id }) as Community
let server: ReturnType<typeof startServer>
const restartAt = vi.spyOn(navigation, 'restartAt').mockResolvedValue(true)

beforeEach(() => {
  restartAt.mockClear()
  server = startServer('1001')
  for (const key of ['homeInfo', 'communityId', 'privacyPolicyDate']) store(key, undefined)
})

test.each([
  ['the requested community', '202', '201', '202'],
  ['the current community if the user isn’t in the requested one', '999', '202', '202'],
  ['the first community if the user isn’t in the requested or the current one', '999', '888', '201'],
])('the app loads %s', async (_, wanted, current, chosen) => {
  store('userInfo', { ...$getUserInfo(), currentCommunity: community(current) })
  expect(await loadRecords(wanted)).toBe(true)
  await flushPromises()
  expect($getUserInfo()).toMatchObject({
    currentCommunity: { id: chosen },
    industryType: chosen === '202' ? 4 : 1,
    unReadCount: expect.any(Number),
    [`devList-${chosen}`]: expect.any(Array),
  })
  expect($getHomeInfo()?.currentCommunity?.id).toBe(chosen)
  // The app starts with this community next time.
  expect(readStored('communityId')).toBe(chosen)
})

test('after a switch, the app ignores late data of the previous community', async () => {
  await loadRecords('201')
  const letGo = server.hold('getHomePageData?communityId=201')
  const overtaken = loadRecords('201')
  await flushPromises()
  expect(await loadRecords('202')).toBe(true)
  letGo()
  expect(await overtaken).toBe(false)
  expect($getHomeInfo()?.currentCommunity?.id).toBe('202')
})

test('a refresh during a switch loads the new community', async () => {
  await loadRecords('201')
  void loadRecords('202')
  expect(await loadRecords()).toBe(true)
  expect($getUserInfo()?.currentCommunity?.id).toBe('202')
})

test('the app forgets what the user may do in the previous community, even if the new one fails to load', async () => {
  Object.assign(server.state.people[0]!, { staffOf: ['201'], permList: ['park:parkCards'] })
  await loadRecords('201')
  expect($isPermission('park:parkCards')).toBe(true)
  const accept = server.refuse('getHomePageData')
  await loadRecords('202')
  expect($isPermission('park:parkCards')).toBe(false)
  expect(currentHomeData()).toBeUndefined()

  // The app doesn't return to the previous community.
  accept()
  await loadRecords()
  expect(currentHomeData()?.currentCommunity?.id).toBe('202')
})

test('a user who has left their only community has no current one, even if the home data fails to load', async () => {
  await loadRecords('201')
  server.state.memberships = []
  server.refuse('getHomePageData')
  await loadRecords()
  expect($getUserInfo()?.currentCommunity).toBeUndefined()
})

test('the app says that the user has no community only after the list of communities has loaded', async () => {
  const accept = server.refuse('getCommunityList')
  const [resident, , newcomer] = server.state.people
  Object.assign(newcomer!, { accessToken: resident!.accessToken })
  resident!.accessToken = ''
  await loadRecords()
  expect(currentHomeData()).toBeUndefined()
  accept()
  await loadRecords()
  expect(currentHomeData()).toMatchObject({ platformConfig: {} })
})

test('an expired sign-in opens the sign-in page and deletes the user’s record', async () => {
  server.state.people[0]!.accessToken = 'another'
  expect(await loadRecords()).toBe(false)
  await flushPromises()
  expect(restartAt).toHaveBeenCalledWith('/sub-package/pages/login/login', expect.anything())
  expect($getUserInfo()).toBeUndefined()
})

test('when the user signs out during loading, the app stops loading and stays on the current page', async () => {
  const letGo = server.hold('getCommunityList')
  const loading = loadRecords()
  store('userInfo', undefined)
  letGo()
  expect(await loading).toBe(false)
  await flushPromises()
  expect(restartAt).not.toHaveBeenCalled()
  expect(server.asked.some((path) => path.endsWith('getDoorRole'))).toBe(false)
})

test('loading home data keeps the accepted privacy policy and the user’s own door setting', async () => {
  store('privacyPolicyDate', '2020-01-01')
  store('userInfo', { ...$getUserInfo(), isEnableNearFieldDoorOpen: 0 })
  await loadRecords()
  expect(readStored('privacyPolicyDate')).toBe('2020-01-01')
  expect($getUserInfo()?.isEnableNearFieldDoorOpen).toBe(0)
})
