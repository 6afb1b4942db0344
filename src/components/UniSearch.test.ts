import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import UniSearch from './UniSearch.vue'

test('reports the whole text at each change, the empty one too', async () => {
  const search = mount(UniSearch)
  for (const text of ['a', 'ab', 'a', '']) await search.get('input').setValue(text)
  expect(search.emitted('input')).toEqual([['a'], ['ab'], ['a'], ['']])
})
