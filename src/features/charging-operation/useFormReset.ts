import { watch } from 'vue'

/**
 * Calls `reset` if a newer record arrives while the form is unchanged. When the form opened, an earlier save may still
 * have been under way, and saving the old values would undo it. Call the returned function after saving, so that the
 * form counts as unchanged again.
 */
export function useFormReset(record: () => unknown, fields: () => unknown, reset: () => void) {
  let untouched = JSON.stringify(fields())
  watch(record, (latest, previous) => {
    // A late answer may repeat the record from before the save.
    const isNew = JSON.stringify(latest) !== JSON.stringify(previous)
    if (isNew && JSON.stringify(fields()) === untouched) reset()
  })
  return () => void (untouched = JSON.stringify(fields()))
}
