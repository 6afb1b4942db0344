import { computed, shallowReactive, watch, type Ref } from 'vue'

/**
 * The rows that the user has ticked. They are stored by id, so they survive a reload of the list. Rows that have left
 * the list no longer count, and an emptied list clears the selection.
 */
export function useSelection<Row extends { id: unknown }>(
  list: { rows: readonly Row[] },
  mayTick: (row: Row) => boolean = () => true,
) {
  const tickedIds = shallowReactive(new Set<unknown>())
  watch(
    () => list.rows.length,
    (count) => count || tickedIds.clear(),
  )
  const selectable = computed(() => list.rows.filter(mayTick))
  const ticked: Ref<Row[]> = computed(() => selectable.value.filter(({ id }) => tickedIds.has(id)))
  return {
    ticked,
    isTicked: ({ id }: Row) => tickedIds.has(id),
    tick: ({ id }: Row) => void (tickedIds.has(id) ? tickedIds.delete(id) : tickedIds.add(id)),
    /** Whether all rows are ticked. Setting it ticks all or none. */
    all: computed({
      get: () => selectable.value.length > 0 && ticked.value.length === selectable.value.length,
      set: (all) => {
        tickedIds.clear()
        if (all) selectable.value.forEach(({ id }) => tickedIds.add(id))
      },
    }),
  }
}
