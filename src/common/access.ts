// Who may see and open what: staff permissions, rules by industry, verified identities.
import { $t } from '@/locale'
import { openAddress, openPage, showModal } from '@/navigation'
import { readStored, seeStored, store } from '@/platform/storage'
import { $getUserInfo, currentCommunity, type HomeRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { pattern } from './format'

const seeHome = () => seeStored<HomeRecord>('homeInfo')

/** Whether the community's industry type is in a list such as "1,4". */
function isIndustry(types: string) {
  const community = seeHome()?.currentCommunity
  const type = community ? community.industryType : uniEnvConfigParams.industryType
  return types.split(',').includes(String(type))
}

const holds = (permission: string) => seeHome()?.permList?.includes(permission) ?? false

/** Whether the user holds a staff permission such as "wy:complaints"; 1 stands for one that everybody has. */
export const $isPermission = (permission: string | number | boolean) =>
  Number(permission) === 1 || holds(String(permission))

/**
 * Whether a staff menu's entry shows. The rule is a permission, industry types between bars ("|4|"), both
 * ("|4|wy:complaints"), or true.
 */
export function $checkPermission(rule: string | true = '') {
  if (rule === true) return true
  const [types, permission, ...more] = rule.includes('|') ? rule.split('|').filter(Boolean) : []
  if (!types || more.length) return holds(rule)
  return isIndustry(types) && (!permission || holds(permission))
}

/** Whether a resident's menu entry shows: the industry types that it is for stand after the first bar. */
export function $authAccess(flag = '') {
  const types = flag.split('|')[1]
  return types === undefined || isIndustry(types)
}

/**
 * Whether the user may use a function that some communities keep for verified identities. Where not, the app
 * says so and offers the verification, unless `isShowToast` is false.
 */
export function $checkAppAccountAuthIDVerifyStatus({ isShowToast = true } = {}) {
  if (!currentCommunity()?.verifyType || readStored('verifyStatus')) return true
  if (isShowToast) void offerVerification()
  return false
}

/** A community or building that only people with a verified identity may join, for a user who has none yet. */
export const demandsVerification = ({ verifyType }: { verifyType?: number | string | null }) =>
  String(verifyType) !== '0' && Number(readStored('verifyStatus')) !== 1

/**
 * Says that the identity has to be verified first, and leads there. The verification is made for the community of
 * `asking`, else for the current one. Afterwards the user is back, with `mineAuthentication` 1 a page further down.
 */
export async function offerVerification(
  asking?: { communityId: string; [field: string]: unknown },
  mineAuthentication = 0,
) {
  const content = $t('identity_popup', '此功能需要完成身份核验才能使用')
  const goes = await showModal({ content, confirmText: $t('go_to', '立即前往') })
  if (!goes) return
  const values = asking && { mineAuthentication, communityObj: asking }
  await openPage('/sub-package/pages/mine/auth-id-verify', values)
}

/** Opens the page when the user may use such functions. */
export function $goToNewPageWithAuthID(address: string) {
  if ($checkAppAccountAuthIDVerifyStatus()) void openAddress(address)
}

const attemptsPerDay = 5

/** Counts an attempt to verify the identity; false when the phone number has had its five of today. */
export function $editCheckAuthIDVerifyCount() {
  const counts = readStored<Record<string, number>>('log') ?? {}
  const key = `${pattern(new Date(), 'yyyyMMdd')}-${$getUserInfo()?.phone ?? ''}-AUTH_ID_VERIFY`
  const count = counts[key] ?? 0
  if (count >= attemptsPerDay) return false
  store('log', { ...counts, [key]: count + 1 })
  return true
}
