import { checkSignIn } from '@/common/personalRecord'
import { setHome, stack, currentPage } from '@/navigation'
import { $getUserToken } from '@/records'

/** When the sign-in has expired, a public page stays open, but the user's own pages below it close. */
export function closeUsersPages() {
  const page = currentPage()
  // After a background request, the home page would stay open and say that the user has no community.
  if (page?.path === '/pages/main/main') return checkSignIn()
  if (!page?.route.isPublic) return
  const below = stack.slice(0, stack.indexOf(page))
  stack.splice(0, below.length, ...below.filter(({ route }) => route.isPublic))
  // Otherwise the user couldn't leave the remaining page.
  const signInPage = '/sub-package/pages/login/login'
  setHome(() =>
    $getUserToken() ? '/pages/main/main' : stack[0]?.path === signInPage ? undefined : signInPage,
  )
}
