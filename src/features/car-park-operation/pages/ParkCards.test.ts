import { expect, test, vi } from 'vitest'
import { dialogs, feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { monthlyCards } from '../../../../server/monthlyCards'
import ParkCards from './ParkCards.vue'

test('staff can’t delete a card that the driver has extended since it was listed', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { permList: ['park:parkCard:refund'] })
  const card = monthlyCards.parkCard.cards[0]!
  const page = await openAsPage(ParkCards)
  const takeBack = () => page.findAll('button').find((one) => one.text() === '退卡')
  await vi.waitFor(() => expect(takeBack()).toBeDefined())
  card.endTime = '2030-12-31 23:59:59'
  await takeBack()!.trigger('click')
  await vi.waitFor(() => expect(dialogs).toHaveLength(1))
  dialogs[0]!.close(0)
  await vi.waitFor(() => expect(feedback.toast).toBeTruthy())
  expect(monthlyCards.parkCard.cards).toContain(card)
})
