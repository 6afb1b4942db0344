import { watch } from 'vue'

/**
 * Has a form that nobody has touched begin anew with a newer record: as it opened, an earlier save may still have been
 * under way, and to save the form would undo that. Once saved, which the form tells by calling the result, it counts as
 * untouched again.
 */
export function useRenewal(record: () => unknown, fields: () => unknown, renew: () => void) {
  let untouched = JSON.stringify(fields())
  watch(record, (read, known) => {
    // A late answer may tell once more what held before the save.
    const isNew = JSON.stringify(read) !== JSON.stringify(known)
    if (isNew && JSON.stringify(fields()) === untouched) renew()
  })
  return () => void (untouched = JSON.stringify(fields()))
}
