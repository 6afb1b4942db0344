// Types of identity documents, and checks of their numbers.
import { $t } from '@/locale'
import type { CodeTable } from './codeTables'
import { $checkIDNumber, $hkCheckIDNumber, $macaoCheckIDNumber, $twCheckIDNumber } from './validation'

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
