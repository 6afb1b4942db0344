import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import { dialogs } from '@/navigation/dialogs'
import { removeStored, store } from '@/platform/storage'
import { $editUserInfo } from '@/records'
import {
  $authAccess,
  $checkAppAccountAuthIDVerifyStatus,
  $checkPermission,
  $editCheckAuthIDVerifyCount,
  $goToNewPageWithAuthID,
  $isPermission,
} from './access'

const openAddress = vi.spyOn(navigation, 'openAddress').mockResolvedValue(true)
const openPage = vi.spyOn(navigation, 'openPage').mockResolvedValue(true)

const home = (industryType: number | undefined, ...permList: string[]) =>
  store('homeInfo', { currentCommunity: { id: '1', name: '', industryType }, permList })

beforeEach(() => {
  removeStored('homeInfo', 'userInfo', 'verifyStatus', 'log')
  openAddress.mockClear()
})
afterEach(() => void vi.useRealTimers())

test.each([
  [true, true],
  ['wy:repairs', true],
  ['wy:complaints', false],
  ['', false],
  ['|4|', true],
  ['|1,3|', false],
  ['|1,4|wy:repairs', true],
  ['|4|wy:complaints', false],
  ['|1|wy:repairs', false],
  ['4|wy:repairs|x', true],
  ['4|wy:repairs|y', false],
] as const)('staff see a menu entry with the rule %s: %s', (rule, shows) => {
  home(4, 'wy:repairs', '4|wy:repairs|x')
  expect($checkPermission(rule)).toBe(shows)
})

test.each([
  ['', true],
  ['isPayMenu', true],
  ['|4|', true],
  ['isPayMenu|1,4', true],
  ['|1|', false],
  ['isPayMenu|', false],
])('residents see a menu entry with the flag %s: %s', (flag, shows) => {
  home(4)
  expect($authAccess(flag)).toBe(shows)
})

test('until the home data arrives, the settings decide the industry and the user has no permissions', () => {
  expect($authAccess('|1|')).toBe(true)
  expect($isPermission('wy:repairs')).toBe(false)
  expect([1, '1', true].every($isPermission)).toBe(true)
  home(undefined)
  expect($authAccess('|1|')).toBe(false)
})

test('a community that requires verified identities sends an unverified user to the verification', async () => {
  const community = (verifyType?: number) =>
    $editUserInfo('currentCommunity', { id: '1', name: '', verifyType })
  expect($checkAppAccountAuthIDVerifyStatus()).toBe(true)
  community(0)
  expect($checkAppAccountAuthIDVerifyStatus()).toBe(true)

  community(1)
  expect($checkAppAccountAuthIDVerifyStatus({ isShowToast: false })).toBe(false)
  expect(dialogs).toHaveLength(0)
  $goToNewPageWithAuthID('/pages/main/main?a=1')
  expect(openAddress).not.toHaveBeenCalled()
  dialogs[0]!.close(0)
  await vi.waitFor(() =>
    expect(openPage).toHaveBeenCalledWith('/sub-package/pages/mine/auth-id-verify', undefined),
  )

  store('verifyStatus', 1)
  $goToNewPageWithAuthID('/pages/main/main?a=1')
  expect(openAddress).toHaveBeenCalledWith('/pages/main/main?a=1')
})

test('a user can try the identity check five times a day with each phone number', () => {
  vi.useFakeTimers({ now: new Date(2024, 2, 10, 23, 59) })
  const attempts = (count: number) => Array.from({ length: count }, $editCheckAuthIDVerifyCount)
  $editUserInfo('phone', '13800000001')
  expect(attempts(6)).toEqual([true, true, true, true, true, false])
  $editUserInfo('phone', '13800000002')
  expect(attempts(1)).toEqual([true])
  $editUserInfo('phone', '13800000001')
  vi.setSystemTime(new Date(2024, 2, 11, 0, 1))
  expect(attempts(1)).toEqual([true])
})
