// What every tab reads: the current community with its home data and doors, and the user's own record.
import { $checkIfHasAd } from '@/common/advertising'
import { $fetchDevList, $getHomePageData } from '@/common/homeData'
import { readStored, store } from '@/platform/storage'
import {
  $editUserInfo,
  $getHomeInfo,
  $getUserInfo,
  $getUserToken,
  currentCommunity,
  type Community,
  type HomeRecord,
} from '@/records'
import { ask } from '@/request'
import { isOne } from './menus'
import { fetchPersonalRecord } from './personalRecord'

let round = 0
/** The community whose loading has not ended yet: a refresh meanwhile must not return to the one before. */
let underWay = ''

/**
 * Loads them anew, for the given community where the user belongs to it. False when there is nothing new to show:
 * a later loading has overtaken this one, or the sign-in has ended.
 */
export async function loadRecords(communityId?: string | number) {
  const own = ++round
  const isLatest = () => own === round
  const last = $getHomeInfo()?.currentCommunity?.id ?? readStored<string>('communityId')
  underWay = String(communityId || underWay || last || '')
  await Promise.all([fetchPersonalRecord(), loadCommunity(underWay, isLatest)])
  if (!isLatest()) return false
  underWay = ''
  return $getUserToken() !== ''
}

async function loadCommunity(wantedId: string, isLatest: () => boolean) {
  const { code, data } = await ask<Community[]>(
    '/appUser/app/getCommunityList',
    { isForceLogin: false },
    { isShowLoading: false },
  )
  if (!isLatest()) return
  const communityId = (code === 0 ? chooseCommunity(data ?? [], wantedId) : currentCommunity())?.id ?? ''
  // Also what leads to the sign-in page when the sign-in has expired.
  void $fetchDevList({ communityId, isShowLoading: false })
  const home = await $getHomePageData(communityId).catch(() => undefined)
  if (home && isLatest()) keepHomeData(home)
}

function chooseCommunity(listed: Community[], wantedId: string) {
  const find = (id?: string) => listed.find((community) => String(community.id) === String(id))
  const choice = find(wantedId) ?? find(currentCommunity()?.id) ?? listed[0]
  if (choice) $editUserInfo({ currentCommunity: choice, industryType: choice.industryType ?? 1 })
  return choice
}

function keepHomeData(home: HomeRecord) {
  const platform = home.platformConfig ?? {}
  store('homeInfo', home)
  store('home-wyDept', home.wyDept)
  store('loginAgreePrivacyPolicy', !isOne(platform.isNotCallRoom))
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
}

/**
 * The home record of the current community. After a switch whose home data did not come, nothing of the community
 * before shows.
 */
export function currentHome(): HomeRecord {
  const home = $getHomeInfo() ?? {}
  const community = currentCommunity()
  const isOwn = String(home.currentCommunity?.id) === String(community?.id)
  return isOwn ? home : { currentCommunity: community }
}
