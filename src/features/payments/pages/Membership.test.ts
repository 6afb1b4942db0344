import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import Membership from './Membership.vue'

test('users can buy a membership even if the server refuses to answer whether they have one', async () => {
  startServer('1001').refuse('/appMember/web/getByPhone')
  const page = await openAsPage(Membership)
  await vi.waitFor(() => expect(page.text()).toContain('您当前未开通纯净版'))
})
