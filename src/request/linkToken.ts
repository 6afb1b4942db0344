// Who comes by a link may bring a token in it. It serves the page that the link opens and the pages above that one, up
// to the next that a link opens (a call over them doesn't count). For a signed-in user their own does: they would pay what
// a stranger owes.
import { inject } from 'vue'
import { stack } from '@/navigation'
import { pageKey } from '@/navigation/page'
import { $getUserToken } from '@/records'

const tokens = new WeakMap<object, string>()

/** In a page's setup, before it asks for anything. */
export function useLinkToken(token?: string) {
  const page = inject(pageKey, undefined)
  if (page && token) tokens.set(page, token)
}

/** What the phone asks for its user, whatever page shows; and a visit or a card for whoever types their name and number. */
const personal =
  /^\/((appUser|appUserSdk|appHomePage|appBluetoothSdk|sqDoor|accEventlog|accCallRecord|visEmpVisitor|platPlatformParam)\/|\w+Card\/app\/apply$)/

export function linkToken(path = '') {
  if ($getUserToken() || personal.test(path)) return ''
  const page = [...stack].reverse().find((page) => tokens.has(page) || (page.byLink && !page.isCall))
  return (page && tokens.get(page)) ?? ''
}
