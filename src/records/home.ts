import { readStored } from '@/platform/storage'
import { seeUser } from './user'

/** A community as the user's list names it. */
export interface Community {
  id: string
  name: string
  cityName?: string
  cityCode?: string
  companyId?: string | number
  industryType?: number
  /** Other than 0: some functions are open only to users whose identity is verified. */
  verifyType?: number
  repairPhone?: string
  isAppApplyInCompulsorySelfie?: number
  appIdentityAuthFieldCtrl?: string
  appIdentityAuthFieldHideCtrl?: string
}

/** What a community has switched on. Most switches are 1 for on. */
export type FunctionConfig = Record<string, unknown>

/** What the platform has set for everyone. */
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

/** The property office's word to the residents. */
export interface Announcement {
  id: string | number
  communityId: string | number
  title: string
  /** With markup. */
  content: string
  updateTime: string
}

/** The home data of the current community, as the server sent it last. */
export interface HomeRecord {
  currentCommunity?: Community
  functionConfig?: FunctionConfig
  platformConfig?: PlatformConfig
  /** Keys of what a member of staff may do. */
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

export const $getHomeInfo = () => readStored<HomeRecord>('homeInfo')

export function currentCommunity(): Community | undefined {
  const community = seeUser()?.currentCommunity
  return community && { ...community }
}
