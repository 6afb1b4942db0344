import { $t } from '@/locale'
import { request, load } from '@/request'

/** The account's data for the user's own pages. */
export interface Profile {
  appAvatar?: string
  nickname?: string
  /** The e-mail address if the user has registered with one. */
  phone?: string
  email?: string
  /** 1 once the identity is verified. */
  verifyStatus?: number
  /** If the identity is verified, 1 male and 2 female. Otherwise 0 male and 1 female. */
  sex?: number | null
  realName?: string
  nation?: string
  idCard?: string
}

export const sexNames = () => [$t('male', '男'), $t('female', '女')]
const maleCode = ({ verifyStatus }: Profile) => (verifyStatus === 1 ? 1 : 0)

/** The user's sex as text, empty if unknown. */
export function sexOf(profile: Profile) {
  const { sex } = profile
  if (typeof sex !== 'number' || sex < 0) return ''
  return sexNames()[Math.max(sex - maleCode(profile), 0)] ?? ''
}

/** The value of `sex` for an index of `sexNames`. */
export const sexCode = (profile: Profile, index: number) => index + maleCode(profile)

export const fetchProfile = () => load<Profile>('/appUser/app/getAppInfo')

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
