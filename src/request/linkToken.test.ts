import { expect, test, vi } from 'vitest'
import { defineComponent } from 'vue'
import { restartAt } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { removeStored, store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { request, useLinkToken } from '.'

test('only the link’s page uses its token, and not for personal requests or signed-in users', async () => {
  removeStored('userInfo')
  const tokens: (string | null)[] = []
  vi.stubGlobal('fetch', async (address: string) => {
    tokens.push(new URL(address, 'http://server').searchParams.get('accessToken'))
    return Response.json({ code: 1028, msg: '链接已过期' })
  })
  const LinkPage = defineComponent({
    async setup() {
      useLinkToken('linked')
      await request('/bill/app/list')
      return () => null
    },
  })
  await openAsPage(LinkPage)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('链接已过期'))
  await request('/appUser/app/getAppInfo', { isForceLogin: false })
  await request('/parkCard/app/apply', { isForceLogin: false })
  await request('/visEmpVisitor/h5/add', { isForceLogin: false })
  store('userInfo', { accessToken: 'own' })
  await request('/bill/app/list', { isForceLogin: false, accessToken: 'stranger' })
  await restartAt('/pages/main/main')
  removeStored('userInfo')
  await request('/bill/app/list', { isForceLogin: false })
  expect(tokens).toEqual(['linked', '', '', '', 'own', ''])
})
