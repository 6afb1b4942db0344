import { computed, shallowReactive, watch, type Ref } from 'vue'

/**
 * The rows that the user has ticked, by their ids: they stay so when the list is read anew. Those that it no longer
 * holds don't count, and another choice of rows begins with none.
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
    /** Whether all are ticked; setting it ticks all or none. */
    all: computed({
      get: () => offered.value.length > 0 && ticked.value.length === offered.value.length,
      set: (all) => {
        chosen.clear()
        if (all) offered.value.forEach(({ id }) => chosen.add(id))
      },
    }),
  }
}
