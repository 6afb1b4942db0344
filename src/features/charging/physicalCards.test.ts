import { expect, test } from 'vitest'
import { startServer } from '@/test/server'
import { privateChargerRecords } from '../../../server/privateChargers'
import { bindCards, fetchPhysicalCards } from './physicalCards'

test('after one card of a pasted list was refused, the user can correct it and bind the rest', async () => {
  startServer('1001')
  const { cards } = privateChargerRecords
  cards.push({ ...cards[0]!, userId: '1002', cardNo: '8800000009' })
  expect((await bindCards('8800 0000 01\n8800000009'))?.code).not.toBe(0)
  expect((await bindCards('8800 0000 01\n8800000002'))?.code).toBe(0)
  const { data } = await fetchPhysicalCards(1)
  expect(data.list.slice(0, 2).map(({ cardNo }) => cardNo)).toEqual(['8800000002', '8800000001'])
})
