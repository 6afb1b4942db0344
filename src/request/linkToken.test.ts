import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { closePages, registerPages, restartAt } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { removeStored, store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { ask, useLinkToken } from '.'

test('a link’s token serves its page for who isn’t signed in, and nobody else', async () => {
  removeStored('userInfo')
  const tokens: (string | null)[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    tokens.push(new URL(address, 'http://server').searchParams.get('accessToken'))
    return Response.json({ code: 1028, msg: '链接已过期' })
  })
  const LinkPage = defineComponent({
    async setup() {
      useLinkToken('linked')
      await ask('/bill/app/list')
      return () => null
    },
  })
  await openAsPage(LinkPage)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('链接已过期'))
  await ask('/appUser/app/getAppInfo', { isForceLogin: false })
  store('userInfo', { accessToken: 'own' })
  await ask('/bill/app/list', { isForceLogin: false, accessToken: 'stranger' })
  closePages()
  removeStored('userInfo')
  await ask('/bill/app/list', { isForceLogin: false })
  expect(tokens).toEqual(['linked', '', 'own', ''])
})

test('a link’s token serves where the sign-in that the phone has kept turns out to have ended', async () => {
  store('userInfo', { accessToken: 'ended' })
  vi.stubGlobal('fetch', async (address: string) => {
    const isLinked = new URL(address, 'http://server').searchParams.get('accessToken') === 'linked'
    return Response.json(isLinked ? { code: 0, data: 'bills' } : { code: 1028, msg: '请重新登录' })
  })
  const answers: unknown[] = []
  const LinkPage = defineComponent({
    async setup() {
      useLinkToken('linked')
      answers.splice(0, 2, ...(await Promise.all([ask('/bill/app/list'), ask('/bill/app/getUnit')])))
      return () => null
    },
  })
  await openAsPage(defineComponent(() => () => null))
  registerPages({ '/pages/to-link/to-link': async () => ({ default: LinkPage }) })
  await restartAt('/pages/to-link/to-link')
  await vi.waitFor(() => expect(answers).toMatchObject([{ data: 'bills' }, { data: 'bills' }]))
})
