import { beforeEach, expect, test } from 'vitest'
import { reactive } from 'vue'
import { useBillChoice } from './billChoice'
import type { Bill, BillLine } from './bills'

const march: Bill = { orderId: '12', billDate: '2026-03', fee: '0.30', detailIds: '7,8,11' }
const waste: Bill = { orderId: '125', ruleId: '3', ruleName: '垃圾清运费', fee: '19.99', detailIds: '112' }
const lines: BillLine[] = [
  { id: 7, fee: '0.10' },
  { id: 8, fee: '0.20' },
  { id: 11, fee: '0.00' },
]
const list = reactive({ rows: [march, waste] })
const choose = () => useBillChoice(list, async () => ({ code: 0, msg: '', data: lines }))
let choice = choose()
beforeEach(() => (choice = choose()))

test('ticking a bill ticks its lines and vice versa, and the total is exact to the cent', async () => {
  choice.tick(march)
  choice.tick(waste)
  expect([choice.total.value, choice.all.value]).toEqual(['20.29', true])
  await choice.open(march)
  expect(lines.every(choice.isLineTicked)).toBe(true)

  choice.tickLine(lines[0]!)
  expect([choice.total.value, choice.all.value]).toEqual(['20.19', false])
  expect(choice.partlyTickedBills.value).toEqual([march])
  expect(choice.lineIds()).toEqual(['8', '11', '112'])
  choice.tickLine(lines[0]!)
  expect([choice.total.value, choice.all.value]).toEqual(['20.29', true])
  choice.all.value = false
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.00', []])
})

test('a ticked line no longer counts once it has been paid', async () => {
  const list = reactive({ rows: [march] })
  const choice = useBillChoice(list, async () => ({ code: 0, msg: '', data: lines }))
  await choice.open(march)
  choice.tickLine(lines[0]!)
  list.rows = [{ ...march, detailIds: '8,11', fee: '0.20' }]
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.00', []])
  expect(choice.linesOf(list.rows[0]!)).toEqual(lines.slice(1))
})

test('the app ticks only the lines with exactly the given ids', async () => {
  expect(await choice.tickIds(['7', '8', '12'])).toBe(true)
  expect(choice.lineIds()).toEqual(['7', '8'])
  expect(choice.total.value).toBe('0.30')
  expect(await choose().tickIds(['12'])).toBe(false)
})
