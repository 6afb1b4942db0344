import { store } from '@/platform/storage'
import { $editUserInfo, $getUserInfo } from '@/records'
import { load } from '@/request'

/** The server's record of the current user. */
export interface PersonalRecord {
  nickname?: string
  /** The e-mail address if the user has registered with one. */
  phone?: string
  email?: string
  appAvatar?: string
  /** 1 once the identity is verified. */
  verifyStatus?: number
  /** 1 while the user has the membership without advertising. */
  appAdMember?: number
  idCard?: string
  realName?: string
  nation?: string
  /** If the identity is verified, 1 male and 2 female. Otherwise 0 male and 1 female. */
  sex?: number | null
  isNearOpenDoorParam?: number
  wxMiniOpenId?: string
}

const path = '/appUser/app/getAppInfo'
export const fetchPersonalRecord = () => load<PersonalRecord>(path)

/** Opens the sign-in page if the sign-in has ended. The user isn't told of other failures. */
export const checkSignIn = () => void load(path, {}, { hasCallback: true })

/** Fetches the record and stores what other pages read from it. */
export async function refreshUserInfo(): Promise<PersonalRecord | undefined> {
  if (!$getUserInfo()?.id) return
  const { code, data } = await fetchPersonalRecord()
  if (code !== 0 || !data) return
  const { nickname, appAvatar, isNearOpenDoorParam, wxMiniOpenId, appAdMember, idCard, realName, sex } = data
  store('verifyStatus', data.verifyStatus)
  store('nickname', data.nickname)
  $editUserInfo({
    nickname,
    appAvatar,
    isNearOpenDoorParam,
    wxMiniOpenId,
    appAdMember,
    ...(idCard && { idCard, realName, sex }),
  })
  return data
}
