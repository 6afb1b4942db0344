import { expect, test, vi } from 'vitest'
import { openPage, registerPages, stack } from '@/navigation'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { pages } from '../routes'
import AddDevice from './AddDevice.vue'

test.each([
  ['takes the room that the user chooses for it', undefined, true],
  ['keeps its room if the user taps one in the device list’s rooms', 1, false],
])('the form for a new device %s', async (_, type, takesRoom) => {
  startServer('1002', { currentCommunity: { id: '203', name: '安居公寓' } })
  registerPages(pages)
  const app = await openAsPage(AddDevice)
  await vi.waitFor(() => app.find('select').setValue('2'))
  const buildingObj = { buildingId: '404', buildingName: '南楼' }
  await openPage('/sub-package/pages/add-device/room-list', { buildingObj, type })
  await vi.waitFor(() =>
    app
      .findAll('.van-cell')
      .find((cell) => cell.text() === '301')!
      .trigger('click'),
  )
  await vi.waitFor(() => expect(stack).toHaveLength(2))
  expect(app.text().includes('301')).toBe(takesRoom)
})
