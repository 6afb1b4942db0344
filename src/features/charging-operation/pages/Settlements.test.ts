import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { privateChargerRecords } from '../../../../server/privateChargers'
import Settlements from './Settlements.vue'

test('the next settlement waits for the answer, as the message would seem to be about it', async () => {
  const server = startServer('1001')
  for (const settlement of privateChargerRecords.settlements) settlement.status = 0
  const page = await openAsPage(Settlements)
  const buttons = () => page.findAll('.paged-list button')
  await vi.waitFor(() => expect(buttons().length).toBeGreaterThan(1))
  server.hold('/ptWithdrawalRecord/app/withdrawal')
  await buttons()[0]!.trigger('click')
  await page.get('form').trigger('submit')
  await page.get('form footer button').trigger('click')
  await buttons()[1]!.trigger('click')
  expect(page.find('form').exists()).toBe(false)
})
