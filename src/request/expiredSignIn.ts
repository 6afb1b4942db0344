// When the server reports that the sign-in has expired, the app forgets the user and restarts at the sign-in page.
import { $showToast, restartAt, stack, type OpenPage } from '@/navigation'
import { $getUserToken, endRecords } from '@/records'

const signInPage = '/sub-package/pages/login/login'

const listeners = new Set<() => void>()
/** Called when the server reports that the sign-in has expired. */
export const onSignInExpired = (listener: () => void) => void listeners.add(listener)

let isOpening = false

/** Opens the sign-in page once, even if many requests expire together, and not for a `page` that has closed. */
export function restartAtSignIn(page: OpenPage | undefined, values?: Record<string, unknown>) {
  if (isOpening || page?.path === signInPage || (page && !stack.includes(page))) return false
  isOpening = true
  void restartAt(signInPage, values).finally(() => (isOpening = false))
  return true
}

interface Expiry {
  /** The page that sent the request. */
  page: OpenPage | undefined
  message: string
  /** Shows the message and restarts the app at the sign-in page. */
  restart: boolean
  /** The sign-in page gets these and the values of the first page. */
  values?: Record<string, unknown>
}

/** Signs out a user whose sign-in has expired. */
export function endSignIn({ page, message, restart, values }: Expiry) {
  const isFirst = $getUserToken() !== ''
  // The listeners may close this page.
  const first = stack[0]
  if (isFirst) {
    endRecords('expiry')
    listeners.forEach((listener) => listener())
  }
  if (!restart) return
  // Without the sign-in page's own `originalData`, which would double in length each time.
  const query = { ...first?.query, originalData: undefined }
  const originalData = { ...query, ...values, originalRoute: first?.path.slice(1) }
  if (restartAtSignIn(isFirst ? undefined : page, { originalData })) $showToast(message)
}
