// Access rules: staff permissions, industry types and verified identities.
import { $t } from '@/locale'
import { openAddress, openPage, showModal } from '@/navigation'
import { readStored, seeStored, store } from '@/platform/storage'
import { $getUserInfo, currentCommunity } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { pattern } from './format'

const seeHome = () => seeStored('homeInfo')

/** Whether the community's industry type is in a list such as "1,4". */
function isIndustry(types: string) {
  const community = seeHome()?.currentCommunity
  const type = community ? community.industryType : uniEnvConfigParams.industryType
  return types.split(',').includes(String(type))
}

const hasPermission = (permission: string) => seeHome()?.permList?.includes(permission) ?? false

/** Whether the user has a staff permission such as "wy:complaints". Everybody has the permission 1. */
export const $isPermission = (permission: string | number | boolean) =>
  Number(permission) === 1 || hasPermission(String(permission))

/**
 * Whether an entry of the staff menu shows. The rule is a permission, industry types between bars ("|4|"), both
 * ("|4|wy:complaints"), or true.
 */
export function $checkPermission(rule: string | true = '') {
  if (rule === true) return true
  const [types, permission, ...more] = rule.includes('|') ? rule.split('|').filter(Boolean) : []
  if (!types || more.length) return hasPermission(rule)
  return isIndustry(types) && (!permission || hasPermission(permission))
}

/** Whether an entry of the residents' menu shows. `flag` names its industry types between bars: "|1,4|". */
export function $authAccess(flag = '') {
  const types = flag.split('|')[1]
  return types === undefined || isIndustry(types)
}

/**
 * Whether the user may use a function that some communities reserve for verified identities. If not, the app offers the
 * verification, unless `isShowToast` is false.
 */
export function $checkAppAccountAuthIDVerifyStatus({ isShowToast = true } = {}) {
  // Some servers send "0" as text.
  if (!Number(currentCommunity()?.verifyType) || readStored('verifyStatus')) return true
  if (isShowToast) void offerVerification()
  return false
}

/** Whether the user must verify their identity to join this community or building; also if `verifyType` is missing. */
export const isVerificationNeeded = ({ verifyType }: { verifyType?: number | string | null }) =>
  String(verifyType) !== '0' && Number(readStored('verifyStatus')) !== 1

/**
 * Offers to verify the identity, for `community` or else for the current one. Afterwards the user returns
 * to this page, or to the one below it if `mineAuthentication` is 1.
 */
export async function offerVerification(
  community?: { communityId: string; [field: string]: unknown },
  mineAuthentication = 0,
) {
  const content = $t('identity_popup', '此功能需要完成身份核验才能使用')
  const confirmed = await showModal({ content, confirmText: $t('go_to', '立即前往') })
  if (!confirmed) return
  const values = community && { mineAuthentication, communityObj: community }
  await openPage('/sub-package/pages/mine/auth-id-verify', values)
}

/** Opens a page that is reserved for verified identities, or offers the verification. */
export function $goToNewPageWithAuthID(address: string) {
  if ($checkAppAccountAuthIDVerifyStatus()) void openAddress(address)
}

const attemptsPerDay = 5

/** Counts an attempt to verify the identity. Returns false if the phone number has used up its five for today. */
export function $editCheckAuthIDVerifyCount() {
  const counts = readStored<Record<string, number>>('log') ?? {}
  const key = `${pattern(new Date(), 'yyyyMMdd')}-${$getUserInfo()?.phone ?? ''}-AUTH_ID_VERIFY`
  const count = counts[key] ?? 0
  if (count >= attemptsPerDay) return false
  store('log', { ...counts, [key]: count + 1 })
  return true
}
