import type { PersonalRecord } from '@/common/personalRecord'
import { $t } from '@/locale'
import { request } from '@/request'

export const sexNames = () => [$t('male', '男'), $t('female', '女')]
const maleCode = ({ verifyStatus }: PersonalRecord) => (verifyStatus === 1 ? 1 : 0)

/** The user's sex as text, empty if unknown. */
export function sexOf(profile: PersonalRecord) {
  const { sex } = profile
  if (typeof sex !== 'number' || sex < 0) return ''
  return sexNames()[Math.max(sex - maleCode(profile), 0)] ?? ''
}

/** The value of `sex` for an index of `sexNames`. */
export const sexCode = (profile: PersonalRecord, index: number) => index + maleCode(profile)

interface Changes {
  id?: string | number
  nickname?: string
  sex?: number
  /** A JPEG as Base64, without the prefix of a data URL. */
  imageBase64?: string
  /** 1 if doors open automatically. */
  isNearOpenDoorParam?: number
}

export const updateById = (changes: Changes) =>
  request('/appUser/app/updateById', { ...changes }, { method: 'POST' })
