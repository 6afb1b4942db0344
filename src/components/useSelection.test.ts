import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { useSelection } from './useSelection'

test('keeps the ticked rows when the list reloads, and unticks them when it is emptied', async () => {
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
