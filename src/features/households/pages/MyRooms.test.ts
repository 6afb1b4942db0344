import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MyRooms from './MyRooms.vue'

test('the picker for a longer stay stays shut while another choice is being sent', async () => {
  const server = startServer('1001')
  for (const membership of server.state.memberships) membership.expireEndTime = '2040-12-31 12:00:00'
  const release = server.hold('updateAccTime')
  const page = await openAsPage(MyRooms, { BuildingId: '404', communityId: '203' })
  const confirm = () => document.querySelector<HTMLElement>('.picker-bar .main')
  const open = (at: number) => page.findAll('[aria-haspopup=dialog]')[at]!.trigger('click')

  await vi.waitFor(() => open(0))
  confirm()!.click()
  await vi.waitFor(() => expect(confirm()).toBeNull())
  await open(1)
  expect(confirm()).toBeNull()
  release()
  await vi.waitFor(async () => {
    await open(1)
    expect(confirm()).not.toBeNull()
  })
})
