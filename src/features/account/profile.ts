import { $t } from '@/locale'
import { ask } from '@/request'

/** What the account's own pages show of it. */
export interface Profile {
  appAvatar?: string
  nickname?: string
  /** Of an account registered by e-mail, its address. */
  phone?: string
  email?: string
  /** 0 male, 1 female. */
  sex?: number
  realName?: string
  nation?: string
  idCard?: string
}

export const sexNames = () => [$t('male', '男'), $t('female', '女')]

export const fetchProfile = () => ask<Profile>('/appUser/app/getAppInfo')

interface Changes {
  id?: string | number
  nickname?: string
  sex?: number
  /** A JPEG picture without the data prefix. */
  imageBase64?: string
  /** 1: one tap opens the nearest door. */
  isNearOpenDoorParam?: number
}

export const updateById = (changes: Changes) =>
  ask('/appUser/app/updateById', { ...changes }, { method: 'POST' })
