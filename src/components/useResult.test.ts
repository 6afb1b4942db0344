import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { closePages, registerPages, stack, type PagePath } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { useResult } from './useResult'

const page = defineComponent(() => () => h('p'))
const done: PagePath = '/sub-package/pages/payment/paySuccess'
const missing: PagePath = '/sub-package/pages/payment/pay-bill'
registerPages({
  [done]: async () => ({ default: page }),
  [missing]: () => Promise.reject(new Error('offline')),
})

beforeEach(() => void (feedback.toast = null))

test.each([
  ['on the result page', done, 0, 'paySuccess', undefined],
  ['in a toast if the user has left', done, 1, 'main', 'paid'],
  ['in a toast if the result page can’t be loaded', missing, 0, 'to-link', 'paid'],
])('the user sees the result %s', async (_, path, steps, at, word) => {
  let tell!: () => Promise<void>
  await openAsPage(
    defineComponent(() => {
      tell = useResult('paid', path)
      return () => h('p')
    }),
  )
  if (steps) closePages()
  await tell()
  expect(stack.at(-1)!.path.split('/').at(-1)).toBe(at)
  expect(feedback.toast?.title).toBe(word)
})

test('the result page opens even if the connection was lost after the form opened', async () => {
  let isOnline = true
  let code: Promise<{ default: typeof page }> | undefined
  // Like a browser, which loads a module only once.
  registerPages({ [done]: () => (code ??= isOnline ? Promise.resolve({ default: page }) : Promise.reject()) })
  let tell!: () => Promise<void>
  await openAsPage(
    defineComponent(() => {
      tell = useResult('paid', done)
      return () => h('p')
    }),
  )
  await flushPromises()
  isOnline = false
  await tell()
  expect(stack.at(-1)!.path).toBe(done)
})
