// Loads the data that all tabs need: the current community with its home data and doors, and the user's own record.
import { shallowRef } from 'vue'
import { $checkIfHasAd } from '@/common/advertising'
import { $fetchDevList } from '@/common/doors'
import { isOne } from '@/common/format'
import { fetchHomeData } from '@/common/homeData'
import { refreshUserInfo } from '@/common/personalRecord'
import { $setMineTabbarBadge } from '@/common/phoneServices'
import { readStored, store } from '@/platform/storage'
import {
  $editUserInfo,
  $getHomeInfo,
  $getUserInfo,
  $platformObj,
  currentCommunity,
  enterCommunity,
  markUser,
  type Community,
  type HomeRecord,
} from '@/records'
import { load } from '@/request'

let round = 0
/** The community whose data is loading. Undefined while nothing is. */
export const loading = shallowRef<{ community?: Community }>()

/**
 * Loads the data again, for the given community if the user belongs to it. That choice is stored even if loading fails.
 * Returns false if there is nothing new to show, because a later call has replaced this one or the user has signed out.
 */
export async function loadRecords(communityId?: string | number) {
  const own = ++round
  const isSameUser = markUser()
  const isLatest = () => own === round && isSameUser()
  if (communityId) store('communityId', communityId)
  // This id may come from a link. The current community is always one from the user's own list.
  const wantedId = String(readStored('communityId') ?? currentCommunity()?.id ?? '')
  loading.value = { community: currentCommunity() }
  await Promise.all([refreshUserInfo(), loadCommunity(wantedId, isLatest)])
  if (own === round) loading.value = undefined
  return isLatest()
}

async function loadCommunity(wantedId: string, isLatest: () => boolean) {
  const { code, data } = await load<Community[]>('/appUser/app/getCommunityList', { isForceLogin: false })
  if (!isLatest()) return
  const community = code === 0 ? chooseCommunity(data ?? [], wantedId) : currentCommunity()
  const communityId = community?.id ?? ''
  loading.value = { community }
  // If the sign-in has expired, this is the request that leads to the sign-in page.
  void $fetchDevList({ communityId, isShowLoading: false, hasCallback: true })
  const { code: homeCode, data: home } = await fetchHomeData(communityId)
  // If the list failed to load, home data without a community doesn't mean that the user has none.
  if (homeCode === 0 && isLatest() && (code === 0 || home.currentCommunity))
    keepHomeData({ ...home, currentCommunity: home.currentCommunity ?? community })
}

function chooseCommunity(communities: Community[], wantedId: string) {
  const find = (id?: string) => communities.find((community) => String(community.id) === String(id))
  const choice = find(wantedId) ?? find(currentCommunity()?.id) ?? communities[0]
  // The user has left their last community. Store this now, because the home data may fail to load.
  enterCommunity(choice)
  if (!choice) {
    // New users have no home data yet, and the server may refuse it. Without any, they couldn't join a community.
    store('homeInfo', $getHomeInfo() ?? {})
    return undefined
  }
  // Replace the id that a link may have asked for: the user doesn't belong to that community, but might join it later.
  store('communityId', choice.id)
  return choice
}

function keepHomeData(home: HomeRecord) {
  const platform = home.platformConfig ?? {}
  store('homeInfo', home)
  store('home-wyDept', home.wyDept ?? null)
  void letCallsWake(!isOne(platform.isNotCallRoom))
  if (!readStored('privacyPolicyDate')) store('privacyPolicyDate', platform.privacyPolicyDate)
  const user = $getUserInfo()
  $editUserInfo({
    currentCommunity: home.currentCommunity,
    functionConfig: home.functionConfig,
    ifDevManage: isOne(home.isPropertyMember),
    isShieldAppAd: !$checkIfHasAd(isOne(home.isShieldAppAd)),
    isAppEnableIdentityVerify: platform.isAppEnableIdentityVerify ?? user?.isAppEnableIdentityVerify,
    // The user's own choice comes first.
    isEnableNearFieldDoorOpen: user?.isEnableNearFieldDoorOpen ?? platform.isEnableNearFieldDoorOpen,
  })
  $setMineTabbarBadge(home.feedbackUnreadReplyCount)
}

/** Stores whether door calls may wake the phone, and tells the phone. */
export async function letCallsWake(wakes: boolean) {
  store('loginAgreePrivacyPolicy', wakes)
  if (!$platformObj.isAndroid()) return
  const { $sdkUtil } = await import('@/common/sdkUtil')
  await $sdkUtil.autoStartFunctionEnable(wakes ? 1 : 0)
}
