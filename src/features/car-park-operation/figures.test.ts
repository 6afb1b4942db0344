import { expect, test } from 'vitest'
import { columnsOf } from './figures'

const way = (name: string, ...data: (string | number)[]) => ({ name, data })
const ways = [way('a', 1, 2), way('b', '3', '4'), way('c', 5, ''), way('d', 7, '0.1')]

test('the income chart shows one payment channel, or the sum of all without the server’s total', () => {
  const bill = { categories: ['x', 'y'], series: [...ways, way('总计', 100, 100)] }
  expect(columnsOf(bill)).toEqual({ name: '所有', data: [16, 6.1] })
  expect(columnsOf(bill, 1)).toEqual({ name: 'b', data: [3, 4] })
  expect(columnsOf({ categories: [], series: [] }, 3).data).toEqual([])
  expect(columnsOf({ categories: ['x', 'y'], series: [] }).data).toEqual([0, 0])
})
