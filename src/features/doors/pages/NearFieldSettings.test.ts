import { beforeEach, expect, test, vi } from 'vitest'
import { $getUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import NearFieldSettings from './NearFieldSettings.vue'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1001')
})

test('the phone stores the opening interval; the switch changes only after the server saves it', async () => {
  const app = await openAsPage(NearFieldSettings)
  await app.findAll('option')[5]!.setValue()
  expect($getUserInfo()).toMatchObject({ openingIntervalTimeSameDevice: 5 })
  expect(server.asked).toEqual([])

  const nearField = app.find('[role=switch]')
  server.offline = true
  await nearField.trigger('click')
  await vi.waitFor(() => expect(nearField.classes()).not.toContain('van-switch--loading'))
  expect($getUserInfo()!.isNearOpenDoorParam).toBeUndefined()

  server.offline = false
  await nearField.trigger('click')
  await vi.waitFor(() => expect(nearField.attributes('aria-checked')).toBe('true'))
  expect($getUserInfo()).toMatchObject({ isNearOpenDoorParam: 1, openDoorDistance: 75 })
})
