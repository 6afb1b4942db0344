import { expect, test } from 'vitest'
import { seriesOrTotal } from './figures'

const channel = (name: string, ...data: (string | number)[]) => ({ name, data })
const channels = [channel('a', 1, 2), channel('b', '3', '4'), channel('c', 5, ''), channel('d', 7, '0.1')]

test('the income chart shows one payment channel, or the sum of all without the server’s total', () => {
  const bill = { categories: ['x', 'y'], series: [...channels, channel('总计', 100, 100)] }
  expect(seriesOrTotal(bill)).toEqual({ name: '所有', data: [16, 6.1] })
  expect(seriesOrTotal(bill, 1)).toEqual({ name: 'b', data: [3, 4] })
  expect(seriesOrTotal({ categories: [], series: [] }, 3).data).toEqual([])
  expect(seriesOrTotal({ categories: ['x', 'y'], series: [] }).data).toEqual([0, 0])
})
