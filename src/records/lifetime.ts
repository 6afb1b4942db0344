// The records that the phone stores: what ends each of them, and the types of those that several files use.
import { removeStored, storedKeys } from '@/platform/storage'
import type { PhoneIds } from '@/platform/system'
import type { AppRecord } from './app'
import type { HomeRecord } from './home'
import type { UserRecord } from './user'

declare module '@/platform/storage' {
  interface StoredRecords {
    accessToken: string
    appInfo: Partial<AppRecord>
    communityId: string | number
    deviceInfo: PhoneIds
    extraData: Record<string, unknown>
    homeInfo: HomeRecord
    /** What the user may do as staff of the current community. */
    'home-wyDept': HomeRecord['wyDept'] | null
    isOpenQuickDoorOpen: boolean
    /** Whether the community lets door calls wake the phone. */
    loginAgreePrivacyPolicy: boolean
    phone: string
    realName: string
    uniPushCid: string
    userInfo: UserRecord
    /** 1: the user's identity is verified. */
    verifyStatus: number
  }
}

type End =
  /** The app's page has loaded. */
  | 'load'
  /** The user has started the app, and no link has. */
  | 'start'
  /** The user has switched to another community. */
  | 'community'
  /** The server has reported that the sign-in has expired. Most records stay, as the same user usually returns. */
  | 'expiry'
  /** A user has signed in, perhaps the same one. */
  | 'signIn'
  /** Another user than the last one has signed in. */
  | 'newUser'
  | 'signOut'
  /** The user has deleted their account. The phone's next account must not be connected to them. A sign-out follows. */
  | 'accountDeletion'
  /** Nothing ends at this one: each browser tab keeps a record of its own, and never takes another tab's. */
  | 'tab'

const usualEnds: End[] = ['signOut', 'newUser']

/**
 * The ends of the records that have others than the usual ones. To let each user find something again, let nothing end
 * its record, and store `$getUserInfo()?.id` with it, as `notUploadedRecord` does.
 *
 * A key that ends in an id, such as `parkIdentityType-201`, stands here without it.
 */
const ends: Record<string, End[]> = {
  appInfo: [],
  deviceInfo: [],
  doorOpeningTypeIndex: [],
  // The phone may open the app with the same link again when it reloads the page.
  followedLink: [],
  isShowQrCode: [],
  // Records from doors that the server doesn't have yet.
  notUploadedRecord: [],
  platformParam: [],
  privacyPolicyDate: [],
  // Doors that may still add or delete every card that is held to them.
  swipeModes: [],
  // Recent payments. Their payer may sign in again after someone else, and must not pay twice.
  unheardPayments: [],
  univerifyInfo: [],

  lastUserId: ['accountDeletion'],
  // The number of attempts to verify an identity. A new sign-in must not reset it.
  log: ['accountDeletion'],
  privacyConsent: ['accountDeletion'],
  // These stay when the user signs out, in case the same one returns.
  isOpenQuickDoorOpen: ['accountDeletion', 'newUser'],
  isNotTipGetLocation: ['accountDeletion', 'newUser'],
  parkIdentityType: ['accountDeletion', 'newUser'],
  // Another app has passed it on for the user who signs in next.
  extraData: ['signOut', 'start'],

  accessToken: [...usualEnds, 'expiry'],
  ifLogin: [...usualEnds, 'expiry'],
  userInfo: [...usualEnds, 'expiry'],
  loginInfo: [...usualEnds, 'expiry'],
  hasCheckedDevGroupAuthInSession: [...usualEnds, 'expiry'],
  nickname: [...usualEnds, 'expiry'],
  // Pages that need no account show these three, and the user may have lost the phone.
  scanCodeOpenDoorPhone: [...usualEnds, 'expiry'],
  visitedEmpHistory: [...usualEnds, 'expiry'],
  auditDetails: [...usualEnds, 'expiry'],
  // The user may have changed these on another phone.
  personalCodeData: [...usualEnds, 'expiry', 'signIn'],
  verifyStatus: [...usualEnds, 'expiry', 'signIn'],
  loginAgreePrivacyPolicy: [...usualEnds, 'signIn'],

  homeInfo: [...usualEnds, 'expiry', 'community', 'tab'],
  'home-wyDept': [...usualEnds, 'community', 'tab'],
  communityId: [...usualEnds, 'tab'],
  // The barrier or door that was scanned in this tab.
  urlData: [...usualEnds, 'tab'],
  parkDevice: [...usualEnds, 'tab'],
  parkInfo: [...usualEnds, 'tab'],
  getCarOut: [...usualEnds, 'tab'],
  pxyDevInfo: [...usualEnds, 'tab'],

  // Visitors' forms store these while another page is open. Later they may belong to someone else.
  visName: [...usualEnds, 'load'],
  visPhone: [...usualEnds, 'load'],
  visGender: [...usualEnds, 'load'],
  visCertNo: [...usualEnds, 'load'],
  certTypeIndex: [...usualEnds, 'load'],
}

export const endsAt = (end: End, key: string) => (ends[key.replace(/-\d+$/, '')] ?? usualEnds).includes(end)

/** Deletes the records that end at this event. */
export const endRecords = (end: End) => removeStored(...storedKeys().filter((key) => endsAt(end, key)))
