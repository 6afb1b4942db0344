import { computed, shallowRef, type Ref } from 'vue'
import {
  onPullDownRefresh,
  onShow,
  readRecord,
  useIsByLink,
  useIsHere,
  usePageFailure,
  useQuery,
} from '@/navigation'
import { isAnswerLost, type Answer } from '@/request'

interface Options<Data> {
  reloadOnShow?: boolean
  /** For what the page can do without: stands in for the record if the server refuses to send one. */
  ifRefused?: Data
}

/**
 * Loads the record that a page shows. `const { record, reload } = await useRecord(() => fetchBill(id))` suspends the
 * page until the record is there, so it is never empty. If loading fails, the user can try again. The record reloads
 * when the user returns to the page or pulls it down.
 *
 * If a reload fails, the old record stays. So for figures that depend on a choice, such as a month, use `useList` and
 * its `restart`.
 */
export async function useRecord<Data>(
  load: () => Promise<Answer<Data>>,
  { reloadOnShow = true, ifRefused }: Options<Data> = {},
): Promise<{ record: Ref<NonNullable<Data>>; reload: () => Promise<void> }> {
  const record = shallowRef<Data>()
  const retry = usePageFailure()
  const isHere = useIsHere()
  let round = 0

  async function reload() {
    const own = ++round
    const { code, data } = await load()
    const isWanted = own === round || record.value === undefined
    if (isWanted && code === 0 && data !== undefined && data !== null) record.value = data
    else if (!isAnswerLost(code)) record.value ??= ifRefused
  }

  if (reloadOnShow) onShow((returns) => returns && reload())
  // Until the first record is there, the loop below handles this.
  onPullDownRefresh(() => record.value !== undefined && reload())

  await reload()
  // Also wait if the user has left the page: some pages act on the record at once, for example ask for payment.
  while (record.value === undefined || !isHere.value) {
    await retry()
    await reload()
  }
  return {
    record: computed({
      get: () => record.value!,
      // Ignore answers that are still on their way: the page's own change is newer.
      set(data) {
        round++
        record.value = data
      },
    }),
    reload,
  }
}

/**
 * The record that the previous page has passed on. If a link has opened the page, the record is reloaded by its id,
 * because a link could show one thing and do another. If that fails, the page shows the failure.
 */
export async function useHandedRecord<Data extends { id?: unknown }>(
  text: string | undefined,
  loadIfByLink: (given: Data) => Promise<Answer<Data | undefined>>,
): Promise<Data> {
  const given = readRecord<Data>(text) ?? ({} as Data)
  if (!useIsByLink()) return given
  const { record } = await useRecord(() => loadIfByLink(given), { reloadOnShow: false })
  return { ...record.value, id: given.id }
}

/**
 * The row that the user tapped in the list, so that the page can name it. A link could name one row and open another,
 * so then this is `undefined`.
 */
export const useListedRow = <Row>() => (useIsByLink() ? undefined : readRecord<Row>(useQuery().item))
