import { watch } from 'vue'

/**
 * Has a form that nobody has touched begin anew with a newer record: as it opened, an earlier save may still have been
 * under way, and to save the form would undo that.
 */
export function useRenewal(record: () => unknown, fields: () => unknown, renew: () => void) {
  const untouched = JSON.stringify(fields())
  watch(record, () => JSON.stringify(fields()) === untouched && renew())
}
