// What every tab reads: the current community with its home data and doors, and the user's own record.
import { shallowRef } from 'vue'
import { $checkIfHasAd } from '@/common/advertising'
import { $fetchDevList, $getHomePageData } from '@/common/homeData'
import { fetchPersonalRecord } from '@/common/personalRecord'
import { $setMineTabbarBadge } from '@/common/phoneServices'
import { readStored, store } from '@/platform/storage'
import {
  $editUserInfo,
  $getHomeInfo,
  $getUserInfo,
  $getUserToken,
  $platformObj,
  currentCommunity,
  type Community,
  type HomeRecord,
} from '@/records'
import { ask } from '@/request'
import { isOne } from './menus'

let round = 0
/** The community whose records are on their way; nothing while none are. */
export const underWay = shallowRef<{ community?: Community }>()

/**
 * Loads them anew, for the given community where the user belongs to it. That choice stays, whatever becomes of
 * the loading. False when there is nothing new to show: a later loading has overtaken this one, or the sign-in
 * has ended.
 */
export async function loadRecords(communityId?: string | number) {
  const own = ++round
  const token = $getUserToken()
  const isLatest = () => own === round && token === $getUserToken()
  if (communityId) store('communityId', communityId)
  const wantedId = String(readStored<string>('communityId') ?? currentCommunity()?.id ?? '')
  underWay.value = { community: currentCommunity() }
  await Promise.all([fetchPersonalRecord(), loadCommunity(wantedId, isLatest)])
  if (own === round) underWay.value = undefined
  return isLatest() && token !== ''
}

async function loadCommunity(wantedId: string, isLatest: () => boolean) {
  const { code, data } = await ask<Community[]>(
    '/appUser/app/getCommunityList',
    { isForceLogin: false },
    { isShowLoading: false },
  )
  if (!isLatest()) return
  const community = code === 0 ? chooseCommunity(data ?? [], wantedId) : currentCommunity()
  const communityId = community?.id ?? ''
  underWay.value = { community }
  // Also what leads to the sign-in page when the sign-in has expired.
  void $fetchDevList({ communityId, isShowLoading: false, hasCallback: true })
  const home = await $getHomePageData(communityId).catch(() => undefined)
  // Without the list, an answer that names no community doesn't mean that the user has none.
  if (home && isLatest() && (code === 0 || home.currentCommunity))
    keepHomeData({ ...home, currentCommunity: home.currentCommunity ?? community })
}

function chooseCommunity(listed: Community[], wantedId: string) {
  const find = (id?: string) => listed.find((community) => String(community.id) === String(id))
  const choice = find(wantedId) ?? find(currentCommunity()?.id) ?? listed[0]
  // Who has left the last one is in none, also where the home data don't come.
  if (!choice) return void $editUserInfo('currentCommunity', undefined)
  // A link may have asked for another, to which the user may belong some day.
  store('communityId', choice.id)
  $editUserInfo({ currentCommunity: choice, industryType: choice.industryType ?? 1 })
  return choice
}

function keepHomeData(home: HomeRecord) {
  const platform = home.platformConfig ?? {}
  store('homeInfo', home)
  store('home-wyDept', home.wyDept ?? null)
  const wakes = !isOne(platform.isNotCallRoom)
  store('loginAgreePrivacyPolicy', wakes)
  if ($platformObj.isAndroid()) void letCallsWake(wakes)
  if (!readStored('privacyPolicyDate')) store('privacyPolicyDate', platform.privacyPolicyDate)
  const user = $getUserInfo()
  $editUserInfo({
    currentCommunity: home.currentCommunity,
    functionConfig: home.functionConfig,
    ifDevManage: isOne(home.isPropertyMember),
    isShieldAppAd: !$checkIfHasAd(isOne(home.isShieldAppAd)),
    isAppEnableIdentityVerify: platform.isAppEnableIdentityVerify ?? user?.isAppEnableIdentityVerify,
    // The user's own choice stands.
    isEnableNearFieldDoorOpen: user?.isEnableNearFieldDoorOpen ?? platform.isEnableNearFieldDoorOpen,
  })
  $setMineTabbarBadge(home.feedbackUnreadReplyCount)
}

async function letCallsWake(wakes: boolean) {
  const { $sdkUtil } = await import('@/common/sdkUtil')
  await $sdkUtil.autoStartFunctionEnable(wakes ? 1 : 0)
}

/** The home data of the current community, or nothing: those of the community before a switch are not its own. */
export function currentHome(): HomeRecord | undefined {
  const home = $getHomeInfo()
  return String(home?.currentCommunity?.id) === String(currentCommunity()?.id) ? home : undefined
}
