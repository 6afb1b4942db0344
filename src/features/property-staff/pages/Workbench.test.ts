import { expect, test, vi } from 'vitest'
import { refreshCurrentPage } from '@/navigation'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import Workbench from './Workbench.vue'

test('the workbench updates its counts if a review succeeds after staff have returned to it', async () => {
  const { state } = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['pers:identityAuth'] })
  const page = await openAsPage(Workbench)
  const tile = () =>
    page
      .findAll('button')
      .find((button) => button.text().includes('身份认证'))
      ?.text()
  await vi.waitFor(() => expect(tile()).toContain('2'))

  state.applications.find(({ reviewStatus }) => reviewStatus === 0)!.reviewStatus = 1
  refreshCurrentPage()
  await vi.waitFor(() => expect(tile()).toContain('1'))
})
