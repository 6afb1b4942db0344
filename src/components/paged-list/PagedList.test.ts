import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import PagedList from './PagedList.vue'

test('asks for more when a busy phone tells at once that the end has gone and come', () => {
  let tell: IntersectionObserverCallback = () => {}
  class Observer {
    constructor(callback: IntersectionObserverCallback) {
      tell = callback
    }
    observe = vi.fn()
    disconnect = vi.fn()
  }
  vi.stubGlobal('IntersectionObserver', Observer)
  const list = {
    rows: [1],
    total: 9,
    state: 'more' as const,
    more: vi.fn(),
    restart: vi.fn(),
    refresh: vi.fn(),
  }
  mount(PagedList, { props: { list }, slots: { default: () => 'row' } })

  const looks = [false, true].map((isIntersecting) => ({ isIntersecting }) as IntersectionObserverEntry)
  tell(looks.slice(0, 1), {} as IntersectionObserver)
  expect(list.more).not.toHaveBeenCalled()
  tell(looks, {} as IntersectionObserver)
  expect(list.more).toHaveBeenCalledOnce()
})

function openList() {
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  const rest = async () => {}
  const rows = [{ id: 1 }, { id: 2 }]
  const list = reactive({ rows, total: 2, state: 'end' as const, more: rest, restart: rest, refresh: rest })
  const view = mount(PagedList, {
    props: { list },
    slots: { default: ({ row }) => h('details', (row as (typeof rows)[0]).id) },
  })
  return { list, rows, view }
}

test('what a row has open stays open at that row when another one comes above it', async () => {
  const { list, rows, view } = openList()
  view.findAll('details')[1]!.element.open = true
  list.rows = [{ id: 3 }, ...rows]
  await nextTick()
  expect(view.findAll('details[open]').map((part) => part.text())).toEqual(['2'])
})

test.each([
  ['new row on top', [{ id: 3 }, { id: 1 }, { id: 2 }], 'none'],
  ['row less', [{ id: 2 }], 'none'],
  ['row more at the end', [{ id: 1 }, { id: 2 }, { id: 3 }], ''],
])('a tap isn’t taken for the row that has moved below it: a %s', async (_, after, pointerEvents) => {
  const { list, view } = openList()
  const { style } = view.get('ul').element as HTMLElement
  list.rows = after
  await nextTick()
  expect(style.pointerEvents).toBe(pointerEvents)
  await vi.waitFor(() => expect(style.pointerEvents).toBe(''))
})
