import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { useSelection } from './useSelection'

test('what is ticked stays so when the list is read anew, and not among other rows', async () => {
  const list = reactive({ rows: [{ id: 1 }, { id: 2 }, { id: 3 }] })
  const { ticked, tick } = useSelection(list)
  tick(list.rows[0]!)
  tick(list.rows[1]!)
  list.rows = [{ id: 2 }, { id: 3 }]
  await nextTick()
  expect(ticked.value).toEqual([{ id: 2 }])
  list.rows = []
  await nextTick()
  list.rows = [{ id: 2 }]
  expect(ticked.value).toEqual([])
})
