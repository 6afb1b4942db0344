import { setHome, stack, currentPage } from '@/navigation'
import { $getUserToken } from '@/records'
import { request } from '@/request'

/** Pages that need no account: visitors' forms and passes, public doors, scanned stations and rooms booked online. */
const needsNoAccount =
  /^\/(public-page|pages(?!\/main)|visitorc-mode|scan-code)\/|\/(appointment|select-visited-emp|vis-authorize|online-booking-room|scan-call)\/|\/(vis-pwd-web|scanTrtc)$/

/** Asks the server whether the sign-in is still valid: the user may have signed in on another phone. */
export function checkSignIn() {
  const isForceLogin = !needsNoAccount.test(currentPage()?.path ?? '')
  void request('/appUser/app/getAppInfo', { isForceLogin }, { isShowLoading: false, hasCallback: true })
}

/** When the sign-in has expired, a page that needs no account stays open, but the user's own pages below it close. */
export function closeUsersPages() {
  const page = currentPage()
  // After a background request, the home page would stay open and say that the user has no community. This request leads
  // to the sign-in page.
  if (page?.path === '/pages/main/main') return checkSignIn()
  if (!page || !needsNoAccount.test(page.path)) return
  const below = stack.slice(0, stack.indexOf(page))
  stack.splice(0, below.length, ...below.filter(({ path }) => needsNoAccount.test(path)))
  // Otherwise the user couldn't leave the remaining page.
  const signInPage = '/sub-package/pages/login/login'
  setHome(() =>
    $getUserToken() ? '/pages/main/main' : stack[0]?.path === signInPage ? undefined : signInPage,
  )
}
