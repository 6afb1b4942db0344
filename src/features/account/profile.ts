import { $t } from '@/locale'
import { ask } from '@/request'

/** What the account's own pages show of it. */
export interface Profile {
  appAvatar?: string
  nickname?: string
  /** Of an account registered by e-mail, its address. */
  phone?: string
  email?: string
  /** 1 once the identity is verified. */
  verifyStatus?: number
  /** 1 male, 2 female once the identity is verified; before, 0 male, 1 female. */
  sex?: number | null
  realName?: string
  nation?: string
  idCard?: string
}

export const sexNames = () => [$t('male', '男'), $t('female', '女')]
const maleCode = ({ verifyStatus }: Profile) => (verifyStatus === 1 ? 1 : 0)

/** The user's sex in words; empty where it isn't known. */
export function sexOf(profile: Profile) {
  const { sex } = profile
  if (typeof sex !== 'number' || sex < 0) return ''
  return sexNames()[Math.max(sex - maleCode(profile), 0)] ?? ''
}

/** The record's code for the name at this place. */
export const sexCode = (profile: Profile, place: number) => place + maleCode(profile)

export const fetchProfile = () => ask<Profile>('/appUser/app/getAppInfo', {}, { isShowLoading: false })

interface Changes {
  id?: string | number
  nickname?: string
  sex?: number
  /** A JPEG picture without the data prefix. */
  imageBase64?: string
  /** 1: doors open without a tap. */
  isNearOpenDoorParam?: number
}

export const updateById = (changes: Changes) =>
  ask('/appUser/app/updateById', { ...changes }, { method: 'POST' })
