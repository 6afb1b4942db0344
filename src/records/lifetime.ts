// Decides which stored records the app deletes when a sign-in ends. Each way in which it can end has a function here.
import { keepStored, removeStored } from '@/platform/storage'

/**
 * Records that stay when a user signs out or another one signs in. All others are deleted then. To let each user find
 * something again, add its key here and store `$getUserInfo()?.id` with it, as `notUploadedRecord` does.
 */
const lastingRecords = [
  'appInfo',
  'deviceInfo',
  'doorOpeningTypeIndex',
  // The phone may open the app with the same link again when it reloads the page.
  'followedLink',
  'isShowQrCode',
  'lastUserId',
  // The number of attempts to verify an identity. A new sign-in must not reset it.
  'log',
  // Records from doors that the server doesn't have yet.
  'notUploadedRecord',
  'platformParam',
  'privacyConsent',
  'privacyPolicyDate',
  // Doors that may still add or delete every card that is held to them.
  'swipeModes',
  // Recent payments. Their payer may sign in again after someone else, and must not pay twice.
  'unheardPayments',
  'univerifyInfo',
]

/** When the user signs out. Quick opening stays switched on, in case the same user returns. */
export const forgetUser = () => keepStored(...lastingRecords, 'isOpenQuickDoorOpen')

/** When another user signs in. Keeps `extraData`: another app has just passed it on for the new user. */
export const forgetPreviousUser = () => keepStored(...lastingRecords, 'extraData')

/**
 * When the server reports that the sign-in has expired. Most records stay, since the same user usually signs in again;
 * if another one does, `forgetPreviousUser` deletes them.
 */
export function forgetExpiredSignIn() {
  removeStored('accessToken', 'ifLogin', 'userInfo', 'loginInfo', 'hasCheckedDevGroupAuthInSession')
  // Pages that need no account show these records, and the user may have lost the phone.
  removeStored('scanCodeOpenDoorPhone', 'visitedEmpHistory', 'auditDetails', 'personalCodeData')
  removeStored('homeInfo', 'nickname', 'verifyStatus')
}

/**
 * When the user has deleted their account, before they are signed out. These records would connect the phone's next
 * account to this user. The user's consent also ends with the account.
 */
export const forgetAccount = () => removeStored('isOpenQuickDoorOpen', 'lastUserId', 'log', 'privacyConsent')
