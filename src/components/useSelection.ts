import { computed, shallowReactive, watch, type Ref } from 'vue'

/**
 * The rows that the user has ticked. They are stored by id, so they survive a reload of the list. Rows that have left
 * the list no longer count, and an emptied list clears the selection.
 */
export function useSelection<Row extends { id: unknown }>(
  list: { rows: readonly Row[] },
  mayTick: (row: Row) => boolean = () => true,
) {
  const chosen = shallowReactive(new Set<unknown>())
  watch(
    () => list.rows.length,
    (count) => count || chosen.clear(),
  )
  const offered = computed(() => list.rows.filter(mayTick))
  const ticked: Ref<Row[]> = computed(() => offered.value.filter(({ id }) => chosen.has(id)))
  return {
    ticked,
    isTicked: ({ id }: Row) => chosen.has(id),
    tick: ({ id }: Row) => void (chosen.has(id) ? chosen.delete(id) : chosen.add(id)),
    /** Whether all rows are ticked. Setting it ticks all or none. */
    all: computed({
      get: () => offered.value.length > 0 && ticked.value.length === offered.value.length,
      set: (all) => {
        chosen.clear()
        if (all) offered.value.forEach(({ id }) => chosen.add(id))
      },
    }),
  }
}
