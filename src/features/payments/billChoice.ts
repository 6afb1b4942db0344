// The bills and bill lines that the user has ticked, and their total.
import { computed, shallowReactive } from 'vue'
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

  const idsOf = ({ detailIds }: Bill) => detailIds?.split(',') ?? []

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

  async function open(bill: Bill) {
    if (!lines.has(bill.orderId)) {
      const { code, data } = await fetchLines(bill)
      if (code !== 0) return
      lines.set(bill.orderId, data ?? [])
    }
    opened.add(bill.orderId)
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
      set: (all) => set(list.rows.flatMap(idsOf), all),
    }),

    isTicked,
    isLineTicked,
    tick: (bill: Bill) => set(idsOf(bill), !isTicked(bill)),
    tickLine: (line: BillLine) => set([String(line.id)], !isLineTicked(line)),

    isOpen: ({ orderId }: Bill) => opened.has(orderId),
    linesOf,
    open,
    toggle: (bill: Bill) => (opened.delete(bill.orderId) ? undefined : open(bill)),

    /** Ticks the lines with these ids and opens their bills. False if no bill has such a line. */
    async tickIds(ids: string[]) {
      set(ids, true)
      const wanted = list.rows.filter((bill) => idsOf(bill).some((id) => ids.includes(id)))
      await Promise.all(wanted.map(open))
      return wanted.length > 0
    },

    clear() {
      ticked.clear()
      opened.clear()
      lines.clear()
    },
  }
}
