import { reactive, watch } from 'vue'

const textsOf = <Values extends object>(values: Values) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, JSON.stringify(value)]))

/**
 * The values of a form that sends all its fields. If a newer record arrives, the fields that the user hasn't edited
 * follow it: saving would otherwise undo a colleague's changes. Call `markSaved` after saving, so that all fields count
 * as unedited again.
 */
export function useFormValues<Row, Values extends object>(record: () => Row, valuesOf: (row: Row) => Values) {
  const form = reactive(valuesOf(record())) as Values
  let stored = textsOf(form)
  watch(record, (latest, previous) => {
    // A late answer may repeat the record from before the save.
    if (JSON.stringify(latest) === JSON.stringify(previous)) return
    const [now, typed] = [valuesOf(latest), textsOf(form)]
    for (const name of Object.keys(now) as (keyof Values & string)[])
      if (typed[name] === stored[name]) form[name] = now[name]
    stored = textsOf(now)
  })
  return { form, markSaved: () => void (stored = textsOf(form)) }
}
