import { beforeEach, expect, test } from 'vitest'
import { stack, type OpenPage } from '@/navigation'
import { closeUsersPages } from './signInCheck'

beforeEach(() => () => void stack.splice(0))

const [main, form, picker, account] = [
  '/pages/main/main',
  '/pages/appointment/appointment',
  '/pages/authentication/choose-building',
  '/mine/pages/vip/recharge',
]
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
])('where the sign-in has ended below a visitor’s form, the form alone stays: %j', (before, after) => {
  stack.push(...before.map((path) => ({ path }) as OpenPage))
  closeUsersPages()
  expect(stack.map(({ path }) => path)).toEqual(after)
})
