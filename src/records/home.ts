import { readStored, store, storedKeys } from '@/platform/storage'
import { endsAt } from './lifetime'
import { $editUserInfo, seeUser } from './user'

/** A community in the user's list. */
export interface Community {
  id: string
  name: string
  cityName?: string
  cityCode?: string
  companyId?: string | number
  industryType?: number
  /** If not 0, some functions are only open to users with a verified identity. */
  verifyType?: number
  repairPhone?: string
  isAppApplyInCompulsorySelfie?: number
  appIdentityAuthFieldCtrl?: string
  appIdentityAuthFieldHideCtrl?: string
}

/** The functions that a community has switched on. For most of them, 1 is on. */
export type FunctionConfig = Record<string, unknown>

/** The platform's settings for all communities. */
export interface PlatformConfig {
  isNotCallRoom?: number
  privacyPolicyDate?: string
  isShieldAppSplashAd?: number
  isEnableNearFieldDoorOpen?: number
  isEnableAlarm?: number
  isEnableNote?: number
  isEnableActivity?: number
  isEnableFeedback?: number
  isEnableAppMember?: number
  isAppEnableIdentityVerify?: number
  isEnableOldOpenDoor?: number
  appVersionUpdateUrl?: string
  [slot: string]: unknown
}

/** A message from the property office to the residents. */
export interface Announcement {
  id: string | number
  communityId: string | number
  title: string
  /** HTML. */
  content: string
  updateTime: string
}

/** The home data of the current community, as last received from the server. */
export interface HomeRecord {
  currentCommunity?: Community
  functionConfig?: FunctionConfig
  platformConfig?: PlatformConfig
  /** The keys of the user's permissions as staff. */
  permList?: string[]
  wyDept?: Record<string, unknown>
  isPropertyMember?: number
  installEmpType?: number
  isAppDevAuthorize?: number
  isShieldAppAd?: number
  isUploadSimByOpenDoor?: number
  appAnnmList?: { list?: Announcement[] }
  feedbackUnreadReplyCount?: number
  [field: string]: unknown
}

export const $getHomeInfo = () => readStored('homeInfo')

export function currentCommunity(): Community | undefined {
  const community = seeUser()?.currentCommunity
  return community && { ...community }
}

/**
 * Makes a community the current one, or none. The home data of the former one is deleted, as it says what the user may
 * do there.
 */
export function enterCommunity(community?: Community) {
  const isSame = String(community?.id) === String(currentCommunity()?.id)
  $editUserInfo({ currentCommunity: community, industryType: community?.industryType ?? 1 })
  if (isSame) return
  $editUserInfo('ifDevManage', undefined)
  const platformConfig = $getHomeInfo()?.platformConfig
  // Removed records would also be missing in the browser's other tabs.
  for (const key of storedKeys()) if (endsAt('community', key)) store(key, null)
  store('homeInfo', { platformConfig })
}

/** The stored home data, if it is this community's. There is none while the user's new community loads. */
export function homeDataOf(communityId?: string | number) {
  const home = $getHomeInfo()
  return String(home?.currentCommunity?.id) === String(communityId) ? home : undefined
}

export const currentHomeData = () => homeDataOf(currentCommunity()?.id)

/**
 * The functions of the current community. Until they have loaded, those of the former one: without any, pages would hide
 * buttons and fields.
 */
export const currentFunctionConfig = (): FunctionConfig => seeUser()?.functionConfig ?? {}
