// The bills and bill lines that the user has ticked, and their total.
import { computed, shallowReactive, watch } from 'vue'
import { totalOf } from '@/common/money'
import type { Answer } from '@/request'
import type { Bill, BillLine } from './bills'

export type BillChoice = ReturnType<typeof useBillChoice>

/**
 * A bill is ticked when all its lines are. At first, only the ids of the lines are known; `fetchLines` loads the lines
 * themselves when the user opens the bill.
 */
export function useBillChoice(
  list: { rows: readonly Bill[] },
  fetchLines: (bill: Bill) => Promise<Answer<BillLine[]>>,
) {
  const ticked = shallowReactive(new Set<string>())
  const opened = shallowReactive(new Set<Bill['orderId']>())
  const lines = shallowReactive(new Map<Bill['orderId'], BillLine[]>())
  // The fee of each bill when its lines were loaded. If it has changed since, so have the lines.
  const feesAtReading = new Map<Bill['orderId'], string>()

  // Without `detailIds`, the ids are only known once the lines have been loaded.
  const idsOf = ({ detailIds, orderId }: Bill) =>
    detailIds
      ? String(detailIds).split(',').filter(Boolean)
      : (lines.get(orderId) ?? []).map(({ id }) => String(id))

  // Leaves out lines that have been paid since they were loaded.
  const linesOf = (bill: Bill) => {
    const ids = idsOf(bill)
    return (lines.get(bill.orderId) ?? []).filter(({ id }) => ids.includes(String(id)))
  }

  const isTicked = (bill: Bill) => {
    const ids = idsOf(bill)
    return ids.length > 0 && ids.every((id) => ticked.has(id))
  }
  const isLineTicked = ({ id }: BillLine) => ticked.has(String(id))
  const tickedLines = (bill: Bill) => linesOf(bill).filter(isLineTicked)

  const set = (ids: string[], isOn: boolean) =>
    ids.forEach((id) => (isOn ? ticked.add(id) : ticked.delete(id)))

  const tickedBills = computed(() => list.rows.filter(isTicked))
  const partlyTickedBills = computed(() =>
    list.rows.filter((bill) => !isTicked(bill) && tickedLines(bill).length > 0),
  )

  async function readLines(bill: Bill) {
    const { code, data } = await fetchLines(bill)
    if (code !== 0) return false
    lines.set(bill.orderId, data ?? [])
    feesAtReading.set(bill.orderId, bill.fee)
    return true
  }
  const ensureLines = async (bill: Bill) => lines.has(bill.orderId) || readLines(bill)

  watch(
    () => list.rows,
    (rows) =>
      rows.forEach((bill) => {
        const { orderId, detailIds, fee } = bill
        if (!lines.has(orderId) || (detailIds && feesAtReading.get(orderId) === fee)) return
        // Without `detailIds`, the old lines may include a paid one: drop them, or the user might pay for it again.
        if (!detailIds) lines.delete(orderId)
        void readLines(bill)
      }),
    { flush: 'sync' },
  )

  async function open(bill: Bill) {
    if (await ensureLines(bill)) opened.add(bill.orderId)
  }

  async function setBill(bill: Bill, isOn: boolean) {
    if (!bill.detailIds) await ensureLines(bill)
    set(idsOf(bill), isOn)
  }

  return {
    tickedBills,
    partlyTickedBills,
    lineIds: () =>
      list.rows.flatMap((bill) =>
        isTicked(bill) ? idsOf(bill) : tickedLines(bill).map(({ id }) => String(id)),
      ),
    total: computed(() =>
      totalOf([...tickedBills.value, ...partlyTickedBills.value.flatMap(tickedLines)].map(({ fee }) => fee)),
    ),
    all: computed({
      get: () => list.rows.length > 0 && tickedBills.value.length === list.rows.length,
      set: (all) => list.rows.forEach((bill) => void setBill(bill, all)),
    }),

    isTicked,
    isLineTicked,
    tick: (bill: Bill) => setBill(bill, !isTicked(bill)),
    tickLine: (line: BillLine) => set([String(line.id)], !isLineTicked(line)),

    isOpen: ({ orderId }: Bill) => opened.has(orderId),
    linesOf,
    open,
    toggle: (bill: Bill) => (opened.delete(bill.orderId) ? undefined : open(bill)),

    /** Ticks the lines with these ids and opens their bills. False if no bill has such a line. */
    async tickIds(ids: string[]) {
      await Promise.all(list.rows.filter(({ detailIds }) => !detailIds).map(ensureLines))
      const wanted = list.rows.filter((bill) => idsOf(bill).some((id) => ids.includes(id)))
      await Promise.all(wanted.map(open))
      set(
        wanted
          .filter(({ orderId }) => lines.has(orderId))
          .flatMap(idsOf)
          .filter((id) => ids.includes(id)),
        true,
      )
      return wanted.length > 0
    },

    clear() {
      ticked.clear()
      opened.clear()
      lines.clear()
    },
  }
}
