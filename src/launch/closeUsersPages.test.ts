import { beforeEach, expect, test, vi } from 'vitest'
import { goBack, registerPages, stack, type OpenPage, type PagePath } from '@/navigation'
import { routes } from '@/navigation/routes'
import { startServer } from '@/test/server'
import { closeUsersPages } from './closeUsersPages'

beforeEach(() => () => void stack.splice(0))

const main = '/pages/main/main'
const form = '/pages/appointment/appointment'
const picker = '/pages/authentication/choose-building'
const account = '/mine/pages/vip/recharge'
const signInPage = '/sub-package/pages/login/login'

test.each([
  [
    [main, form, picker],
    [form, picker],
  ],
  // The next request leads to the sign-in page.
  [
    [main, account],
    [main, account],
  ],
  [[main], [signInPage]],
])(
  'an expired sign-in closes the home page, and the user’s own pages below a visitor’s form: %j',
  async (before, after) => {
    startServer()
    registerPages({ [signInPage]: async () => ({ default: {} }) })
    stack.push(...before.map((path) => ({ path, route: routes[path as PagePath] }) as OpenPage))
    closeUsersPages()
    await vi.waitFor(() => expect(stack.map(({ path }) => path)).toEqual(after))
  },
)

test('going back from a visitor’s form after the sign-in has expired opens the sign-in page', async () => {
  registerPages({ [signInPage]: async () => ({ default: {} }) })
  const page = (path: PagePath) =>
    ({ path, route: routes[path], listeners: { backPress: new Set() } }) as unknown as OpenPage
  stack.push(page(main), page(form))
  closeUsersPages()
  goBack()
  await vi.waitFor(() => expect(stack.map(({ path }) => path)).toEqual([signInPage]))
})
