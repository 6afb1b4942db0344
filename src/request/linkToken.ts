// A link may contain a token for users who aren't signed in. It is used by the page that the link opens and by the
// pages above that one, up to the next page opened by a link; calls don't count. Signed-in users keep their own token:
// otherwise they would pay a stranger's bills.
import { callingPage, stack } from '@/navigation'
import { $getUserToken } from '@/records'

const tokens = new WeakMap<object, string>()

/** Call this in a page's setup, before its first request. */
export function useLinkToken(token?: string) {
  const page = callingPage()
  if (page && token) tokens.set(page, token)
}

/**
 * Requests that never use a link's token: those about the phone's own user, and applications for a visit or a card,
 * which are for the person whose name and number they contain.
 */
const personalPaths =
  /^\/((appUser|appUserSdk|appHomePage|appBluetoothSdk|sqDoor|accEventlog|accCallRecord|visEmpVisitor|platPlatformParam)\/|\w+Card\/app\/apply$)/

export function linkToken(requestPath = '') {
  if ($getUserToken() || personalPaths.test(requestPath)) return ''
  const page = [...stack].reverse().find((page) => tokens.has(page) || (page.byLink && !page.isCall))
  return (page && tokens.get(page)) ?? ''
}
