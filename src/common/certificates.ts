// Types of identity documents, and checks of their numbers.
import { $t } from '@/locale'
import type { CodeTable } from './codeTables'

const monthAndDay = '(0[1-9]|1[0-2])(0[1-9]|[12]\\d|3[01])'
const mainlandNumber = new RegExp(
  `^[1-9]\\d{5}((18|19|20|3\\d)\\d{2}${monthAndDay}\\d{3}[\\dXx]|\\d{2}${monthAndDay}\\d{3})$`,
)

/** Accepts mainland identity numbers, and those of Hong Kong with a capital letter. */
export const $checkIDNumber = (text: string) =>
  mainlandNumber.test(text) || /^[A-Z]\d{6}(\([\dA]\)|（[\dA]）)$/.test(text)

export const $hkCheckIDNumber = (text: string) => /^(\s?[a-z]|[a-z]{2})\d{6}\([\da]\)$/i.test(text)
/** Ignores what follows the closing bracket. */
export const $macaoCheckIDNumber = (text: string) => /^[157]\d{6}\([\da]\)/i.test(text)
export const $twCheckIDNumber = (text: string) => /^[A-KM-QT-XZ]\d{9}$/.test(text)

export const $idCardManage = {
  /** The gender in a mainland identity number: 0 male, 1 female; empty for any other text. */
  getGender(idNumber: string): 0 | 1 | '' {
    if (!mainlandNumber.test(idNumber)) return ''
    return Number(idNumber.length === 15 ? idNumber[14] : idNumber[16]) % 2 === 1 ? 0 : 1
  },
}

/** The last type is only for visitors. */
export const $getCertTypeObj = (): CodeTable => ({
  0: $t('IDcard', '身份证'),
  1: $t('residence_permit', '居住证'),
  2: $t('hk_Identity_card', '香港身份证'),
  3: $t('macau_id_card', '澳门身份证'),
  4: $t('alien_residence_permit', '外国人居留证'),
  5: '台湾身份证',
})

const tests: Record<string, (number: string) => boolean> = {
  0: $checkIDNumber,
  2: $hkCheckIDNumber,
  3: $macaoCheckIDNumber,
  5: $twCheckIDNumber,
}

/** Whether a number may belong to a document of that type. Any number passes for the types without a known format. */
export const isCertificateNumber = (number: string, certType: string | number = 0) =>
  tests[certType]?.(number) ?? true
