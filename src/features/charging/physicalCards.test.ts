import { expect, test } from 'vitest'
import { startServer } from '@/test/server'
import { bindCards, fetchPhysicalCards } from './physicalCards'

test('binds each card of a pasted list, and tells if one of them can’t be bound', async () => {
  startServer('1001')
  const bound = async () => (await fetchPhysicalCards(1)).data.list.map(({ cardNo }) => cardNo)
  const before = await bound()
  expect((await bindCards('8800 0000 01\n8800000002'))?.code).toBe(0)
  expect((await bindCards('8800000002，8800000003'))?.code).not.toBe(0)
  expect((await bound()).filter((card) => !before.includes(card)).toSorted()).toEqual([
    '8800000001',
    '8800000002',
    '8800000003',
  ])
})
