import { $closeNearFieldDoorOpen } from '@/common/phoneServices'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, restartAt, showModal } from '@/navigation'
import { $editUserInfo, $getAppInfo, endRecords } from '@/records'
import { request, noAnswer, notSignedIn } from '@/request'

/** Ends the session on this phone. The sign-in page then suggests `account`, if given. */
export async function leave(account?: string) {
  $closeNearFieldDoorOpen()
  endRecords('signOut')
  if (account) $editUserInfo('phone', account)
  void $sdkUtil.exitVPhoneServer()
  await restartAt('/sub-package/pages/login/login')
}

/** After a lost answer, this tells that the server has changed or deleted the account: it then ends the sign-in. */
export async function hasSignInEnded() {
  const options = { isShowLoading: false, hasCallback: true }
  return (await request('/appUser/app/getAppInfo', { isForceLogin: false }, options)).code === notSignedIn
}

export async function signOut() {
  const question = {
    content: $t('mine.if-logout', '您是否要退出'),
    confirmText: $t('mine.confirm', '确定'),
  }
  if (!(await showModal(question))) return
  const answer = await request('/appUser/app/logout', { clientId: $getAppInfo().clientId ?? '' })
  const { code, msg } = answer
  if (code === 0) $showToast(msg)
  // The app is already on the sign-in page.
  if (code === notSignedIn) endRecords('signOut')
  else if (code !== noAnswer) await leave()
  return answer
}
