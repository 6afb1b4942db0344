import { watch } from 'vue'

/**
 * Calls `renew` if a newer record arrives while the form is unchanged. When the form opened, an earlier save may still
 * have been under way, and saving the old values would undo it. Call the returned function after saving, so that the
 * form counts as unchanged again.
 */
export function useRenewal(record: () => unknown, fields: () => unknown, renew: () => void) {
  let untouched = JSON.stringify(fields())
  watch(record, (read, known) => {
    // A late answer may repeat the record from before the save.
    const isNew = JSON.stringify(read) !== JSON.stringify(known)
    if (isNew && JSON.stringify(fields()) === untouched) renew()
  })
  return () => void (untouched = JSON.stringify(fields()))
}
