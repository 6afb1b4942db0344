import { computed, shallowRef, type Ref } from 'vue'
import {
  onPullDownRefresh,
  onShow,
  readRecord,
  useIsByLink,
  useIsOnTop,
  usePageFailure,
  useQuery,
} from '@/navigation'
import type { Answer } from '@/request'

/**
 * What a page is about. `const { record, reload } = await useRecord(() => fetchBill(id))` lets the page wait until
 * the record is there, so it is never empty; where it can't be read, the user is offered to try again. It is read
 * anew when the user returns and on a pull-down.
 */
export async function useRecord<Data>(
  load: () => Promise<Answer<Data>>,
  { atShow = true } = {},
): Promise<{ record: Ref<NonNullable<Data>>; reload: () => Promise<void> }> {
  const record = shallowRef<Data>()
  const askAgain = usePageFailure()
  const isOnTop = useIsOnTop()
  let round = 0

  async function reload() {
    const own = ++round
    const { code, data } = await load()
    const isWanted = own === round || record.value === undefined
    if (isWanted && code === 0 && data !== undefined && data !== null) record.value = data
  }

  if (atShow) onShow((returns) => returns && reload())
  // Until it is there, the loop below reads it again.
  onPullDownRefresh(() => record.value !== undefined && reload())

  await reload()
  // What the page does at once with its record, such as to ask for money, is for nobody who has left it.
  while (record.value === undefined || !isOnTop.value) {
    await askAgain()
    await reload()
  }
  return {
    record: computed({
      get: () => record.value!,
      // What the page has just changed is newer than an answer that is still on its way.
      set(data) {
        round++
        record.value = data
      },
    }),
    reload,
  }
}

/**
 * The record that another page has handed over. A link could show one thing and mean another, so what it names is read
 * anew by its id. A link that names nothing shows that nothing could be read.
 */
export async function useHandedRecord<Data extends { id?: unknown }>(
  text: string | undefined,
  load: (named: Data) => Promise<Answer<Data | undefined>>,
): Promise<Data> {
  const given = readRecord<Data>(text) ?? ({} as Data)
  if (!useIsByLink()) return given
  const { record } = await useRecord(() => load(given), { atShow: false })
  return { ...record.value, id: given.id }
}

/**
 * The row for which a list has opened the page, to show which one that is: another may have come to its place since. A
 * link could show one and mean another.
 */
export const useListedRow = <Row>() => (useIsByLink() ? undefined : readRecord<Row>(useQuery().item))
