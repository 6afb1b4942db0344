import { computed, shallowReactive, type Ref } from 'vue'

/** The rows that the user has ticked; those that a list no longer holds don't count. */
export function useSelection<Row>(
  list: { rows: readonly Row[] },
  mayTick: (row: Row) => boolean = () => true,
) {
  const chosen = shallowReactive(new Set<Row>())
  const offered = computed(() => list.rows.filter(mayTick))
  const ticked: Ref<Row[]> = computed(() => offered.value.filter((row) => chosen.has(row)))
  return {
    ticked,
    isTicked: (row: Row) => chosen.has(row),
    tick: (row: Row) => void (chosen.has(row) ? chosen.delete(row) : chosen.add(row)),
    /** Whether all are ticked; setting it ticks all or none. */
    all: computed({
      get: () => offered.value.length > 0 && ticked.value.length === offered.value.length,
      set: (all) => {
        chosen.clear()
        if (all) offered.value.forEach((row) => chosen.add(row))
      },
    }),
  }
}
