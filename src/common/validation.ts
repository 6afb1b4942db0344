// Checks forms before they are sent. If there are several errors, the user sees only the first.
import { $t, currentLocale } from '@/locale'
import { $showToast } from '@/navigation'
import { $platformObj } from '@/records'
import { mobilePrefix } from './typedNumbers'

export interface Rule {
  required?: boolean
  reg?: RegExp | string
  /** Only the first number is used: the lowest value allowed. */
  betweenD?: readonly number[]
  message: string
}

export interface FieldRules<Form> {
  name: keyof Form
  rules: readonly Rule[]
}

const isAbsent = (value: unknown) => value === undefined || value === null

function breaks({ required, reg, betweenD }: Rule, value: unknown) {
  if (required && (isAbsent(value) || value === '')) return true
  if (reg) return isAbsent(value) || !new RegExp(reg).test(String(value))
  return betweenD !== undefined && Number(value) < betweenD[0]!
}

function tell(fault: string | undefined) {
  if (fault === undefined) return true
  $showToast(fault)
  return false
}

/** Trims the texts in the form itself, then checks it. If a rule fails, tells the user and returns false. */
export function $formSubmitCheck<Form extends object>(form: Form, checkList: readonly FieldRules<Form>[]) {
  for (const [name, value] of Object.entries(form))
    if (typeof value === 'string') Object.assign(form, { [name]: value.trim() })
  const failed = checkList.flatMap(({ name, rules }) => rules.filter((rule) => breaks(rule, form[name])))
  return tell(failed[0]?.message)
}

export type TextRule<Form> = { name: keyof Form; errorMsg: string } &
  /** The shortest and the longest length allowed. */
  (
    | { checkType: 'string'; checkRule: `${number},${number}` }
    /** The text that this one must equal. */
    | { checkType: 'same'; checkRule: string }
  )

/** Checks the lengths of texts, and texts entered twice. If a rule fails, tells the user and returns false. */
export function $formCheck<Form extends object>(form: Form, rules: readonly TextRule<Form>[]) {
  const failed = rules.find(({ name, checkType, checkRule }) => {
    const text = String(form[name] ?? '')
    if (checkType === 'same') return text !== checkRule
    const [min, max] = checkRule.split(',').map(Number)
    return text.length < min! || text.length > max!
  })
  return tell(failed?.errorMsg)
}

const mobileNumber = new RegExp(`^(${mobilePrefix})\\d{8}$`)
const email = /^\w+([-.]\w+)*@[a-z\d]+([.-][a-z\d]+)*\.[a-z\d]+$/i

/** Accepts only mainland mobile numbers with a known prefix. New forms use `isAcceptedPhone`. */
export const $getPhoneReg = () => mobileNumber
export const $getEmailReg = () => email

/** Accepts anything that may be a mainland mobile number, as new prefixes come into use. */
export const $checkPhoneNumber = (text: string) => /^1[2-9]\d{9}$/.test(text)

/** True for simplified Chinese. All other users, also those from Hong Kong and Taiwan, may enter any phone number. */
export const needsMainlandPhone = () => $platformObj.isCN() && currentLocale() === 'zh-CN'

export const isAcceptedPhone = (text: string) => !needsMainlandPhone() || $checkPhoneNumber(text)

/** Finds a mobile number with a digit too many, in forms that also take landlines and foreign numbers. */
export const hasExtraDigit = (phone: string) => /^1\d{11}/.test(phone)

export function $validatePassword(text: string): { valid: true } | { valid: false; message: string } {
  const kinds = [/[a-z]/, /[A-Z]/, /\d/, /[@$!%*?&.]/]
  if (!/^[a-z\d@$!%*?&.]{8,}$/i.test(text) || !kinds.every((kind) => kind.test(text)))
    return {
      valid: false,
      message: $t('password_rule', '密码需8位以上，含大小写字母、数字和特殊字符（@$!%*?&.）'),
    }
  if (/(.)\1\1/.test(text)) return { valid: false, message: $t('password_repeats', '密码包含连续重复字符') }
  return { valid: true }
}

export const $regExp = {
  /** Allows long names and "·", as many ethnic groups in China have them: 古丽娜尔·买买提. */
  realNameRegExp: /^\p{Script=Han}[\p{Script=Han}·]*\p{Script=Han}$/u,
  idNumberRegExp: /^(\d{15}|\d{17}[\dXx])$/,
  /** For `match`: finds the `src="…"` of every picture in HTML. */
  imgRegExp: /\bsrc\s*=\s*['"]?[^'"]*['"]?/gi,
}
