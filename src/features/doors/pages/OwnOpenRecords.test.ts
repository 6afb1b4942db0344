import { beforeEach, expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import OwnOpenRecords from './OwnOpenRecords.vue'

beforeEach(() => {
  startServer('1001')
})

test('the page lists the openings of all communities, or of the one that the user selects', async () => {
  const app = await openAsPage(OwnOpenRecords)
  const places = () => app.findAll('.record-card h2').map((place) => place.text().slice(0, 5))
  await vi.waitFor(() =>
    expect(new Set(places())).toEqual(new Set(['枫林小区小', '枫林小区1', '枫林小区2', '河畔科技园'])),
  )
  await vi.waitFor(() => expect(app.findAll('option')).toHaveLength(4))
  await app.findAll('option')[2]!.setValue()
  await vi.waitFor(() => expect(new Set(places())).toEqual(new Set(['河畔科技园'])))
})
