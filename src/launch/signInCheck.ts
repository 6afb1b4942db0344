import { setHome, stack, topPage } from '@/navigation'
import { $getUserToken } from '@/records'
import { ask } from '@/request'

/** Visitors' forms and passes, public doors, door stations whose code was scanned, and rooms that were booked online. */
const needsNoAccount =
  /^\/(public-page|pages(?!\/main)|visitorc-mode|scan-code)\/|\/(appointment|select-visited-emp|vis-authorize|online-booking-room|scan-call)\/|\/(vis-pwd-web|scanTrtc)$/

/** For who returns to the app: the user may have signed in on another phone since. */
export function checkSignIn() {
  const isForceLogin = !needsNoAccount.test(topPage()?.path ?? '')
  void ask('/appUser/app/getAppInfo', { isForceLogin }, { isShowLoading: false, hasCallback: true })
}

/** Whose sign-in has ended keeps a page that needs none, but nothing of their own below it. */
export function closeUsersPages() {
  const page = topPage()
  if (!page || !needsNoAccount.test(page.path)) return
  const below = stack.slice(0, stack.indexOf(page))
  stack.splice(0, below.length, ...below.filter(({ path }) => needsNoAccount.test(path)))
  // The page that is left would else have no way out of it.
  const signInPage = '/sub-package/pages/login/login'
  setHome(() =>
    $getUserToken() ? '/pages/main/main' : stack[0]?.path === signInPage ? undefined : signInPage,
  )
}
