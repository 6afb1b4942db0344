import { expect, test, vi } from 'vitest'
import PlacePicker from '@/components/map/PlacePicker.vue'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { applyToShareCharger } from '../privateChargers'
import ApplyToShareCharger from './ApplyToShareCharger.vue'

vi.mock('../privateChargers', () => ({ applyToShareCharger: vi.fn(async () => ({ code: 1, msg: '' })) }))

test('an address typed without moving the map has no coordinates if the phone’s position is unknown', async () => {
  startServer('1001')
  const page = await openAsPage(ApplyToShareCharger)
  const place = { latitude: 22.500004, longitude: 114.000004, address: '枫林路1号' }
  page.getComponent(PlacePicker).vm.$emit('choose', place)
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(applyToShareCharger).toHaveBeenCalled())
  const [sent] = vi.mocked(applyToShareCharger).mock.lastCall!
  expect(sent).toMatchObject({ position: '枫林路1号', lat: '', longt: '' })
})
