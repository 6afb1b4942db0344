import { beforeEach, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { useBillChoice } from './billChoice'
import type { Bill, BillLine } from './bills'

const march: Bill = { orderId: '12', billDate: '2026-03', fee: '0.30', detailIds: '7,8,11' }
const waste: Bill = { orderId: '125', ruleId: '3', ruleName: '垃圾清运费', fee: '0.10', detailIds: '112' }
const lines: BillLine[] = [
  { id: 7, fee: '0.10' },
  { id: 8, fee: '0.20' },
  { id: 11, fee: '0.00' },
]
const list = reactive({ rows: [march, waste] })
const choose = () => useBillChoice(list, async () => ({ code: 0, msg: '', data: lines }))
let choice = choose()
beforeEach(() => (choice = choose()))

test('a bill and its lines tick one another, and the total is right to the cent', async () => {
  choice.tick(march)
  choice.tick(waste)
  expect([choice.total.value, choice.all.value]).toEqual(['0.40', true])
  await choice.open(march)
  expect(lines.every(choice.isLineTicked)).toBe(true)

  choice.tickLine(lines[0]!)
  expect([choice.total.value, choice.all.value]).toEqual(['0.30', false])
  expect(choice.parts.value).toEqual([march])
  expect(choice.lineIds()).toEqual(['8', '11', '112'])
  choice.tickLine(lines[0]!)
  expect([choice.total.value, choice.all.value]).toEqual(['0.40', true])
  choice.all.value = false
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.00', []])
})

test('a line that has been paid since it was read is no longer chosen', async () => {
  const list = reactive({ rows: [march] })
  const choice = useBillChoice(list, async () => ({ code: 0, msg: '', data: lines }))
  await choice.open(march)
  choice.tickLine(lines[0]!)
  list.rows = [{ ...march, detailIds: '8,11', fee: '0.20' }]
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.00', []])
  expect(choice.linesOf(list.rows[0]!)).toEqual(lines.slice(1))
})

test('a line whose fee has been corrected since it was read counts with the new one, also after a lost answer', async () => {
  const list = reactive({ rows: [march] })
  let owed = lines
  const codes = [0, 500]
  const choice = useBillChoice(list, async () => ({ code: codes.shift() ?? 0, msg: '', data: owed }))
  await choice.open(march)
  choice.tickLine(lines[0]!)
  owed = [{ id: 7, fee: '0.05' }, ...lines.slice(1)]
  list.rows = [{ ...march, fee: '0.25' }]
  list.rows = [{ ...march, fee: '0.25' }]
  await vi.waitFor(() => expect(choice.total.value).toBe('0.05'))
})

test('a bill that does not name its lines is ticked with those that are read for it', async () => {
  const unnamed = { ...march, detailIds: undefined }
  const choice = useBillChoice({ rows: [unnamed, waste] }, async () => ({ code: 0, msg: '', data: lines }))
  choice.all.value = true
  await vi.waitFor(() => expect(choice.all.value).toBe(true))
  await choice.tick(waste)
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.30', ['7', '8', '11']])
})

test('a bill that does not name its lines forgets those that have been paid once it is read anew', async () => {
  const unnamed = { ...march, detailIds: undefined }
  const list = reactive({ rows: [unnamed] })
  let owed = lines
  const choice = useBillChoice(list, async () => ({ code: 0, msg: '', data: owed }))
  await choice.open(unnamed)
  choice.tickLine(lines[0]!)
  owed = lines.slice(1)
  list.rows = [{ ...unnamed, fee: '0.20' }]
  expect(choice.lineIds()).toEqual([])
  await vi.waitFor(() => expect(choice.linesOf(list.rows[0]!)).toEqual(owed))
  expect([choice.total.value, choice.lineIds()]).toEqual(['0.00', []])
})

test.each([
  ['names them', march],
  ['does not name them', { ...march, detailIds: undefined }],
])('ids from outside tick the lines that bear them, no longer ones, of a bill that %s', async (_, bill) => {
  const list = { rows: [bill, waste] }
  const choose = () => useBillChoice(list, async () => ({ code: 0, msg: '', data: lines }))
  const choice = choose()
  expect(await choice.tickIds(['7', '8', '12'])).toBe(true)
  expect(choice.lineIds()).toEqual(['7', '8'])
  expect(choice.total.value).toBe('0.30')
  expect(await choose().tickIds(['12'])).toBe(false)
})
