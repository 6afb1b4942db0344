import { expect, test, vi } from 'vitest'
import { chargingSite } from '@/common/chargingSite'
import { goBack, openPage } from '@/navigation'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { fetchStation } from '../station'
import BackOffice from './BackOffice.vue'

const entries = ['设备列表', '充电区信息', '充电订单', '财务报表', '预约记录', '白名单管理', '私桩收益']

test.each([
  ['stays at its site when the current community changes', 1, undefined, entries],
  ['manages the chosen site, not the current community', 0, 1, entries],
  ['hides the entries that the user has no permission for', 2, undefined, ['私桩收益']],
])('the back office %s', async (_, current, chosen, shown) => {
  const { state } = startServer('1002')
  state.people[1]!.permList = []
  const site = state.communities[chosen ?? current]!
  const currentCommunity = state.communities[current]
  $editUserInfo({ currentCommunity, chargingSite: state.communities[3] })
  const page = await openAsPage(BackOffice, { site: chosen && site })
  await vi.waitFor(() => expect(page.text()).toContain('私桩收益'))
  expect(page.findAll('.menu-grid button').map((entry) => entry.text())).toEqual(shown)

  // The current community changes on the main page.
  $editUserInfo('currentCommunity', state.communities[0])
  const { code, data } = await fetchStation()
  if (shown === entries) expect([code, data?.id]).toEqual([0, '5102'])
  else expect(code).not.toBe(0)
})

test('returning from another site’s back office selects the first site again', async () => {
  const { state } = startServer('1002')
  const [first, second] = state.communities
  $editUserInfo({ currentCommunity: first })
  const page = await openAsPage(BackOffice, { site: first })
  await vi.waitFor(() => expect(page.text()).toContain('充电区信息'))

  await openPage('/pages/to-link/to-link', { site: second })
  await vi.waitFor(() => expect(chargingSite()?.id).toBe(second!.id))
  await goBack()
  await vi.waitFor(() => expect(chargingSite()?.id).toBe(first!.id))
})
