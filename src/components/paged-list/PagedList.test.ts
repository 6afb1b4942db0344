import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { h, nextTick, reactive } from 'vue'
import PagedList from './PagedList.vue'

test('loads more if a busy phone reports the end of the list as hidden and then visible in one call', () => {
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
    loadMore: vi.fn(),
    restart: vi.fn(),
    reload: vi.fn(),
  }
  mount(PagedList, { props: { list }, slots: { default: () => 'row' } })

  const looks = [false, true].map((isIntersecting) => ({ isIntersecting }) as IntersectionObserverEntry)
  tell(looks.slice(0, 1), {} as IntersectionObserver)
  expect(list.loadMore).not.toHaveBeenCalled()
  tell(looks, {} as IntersectionObserver)
  expect(list.loadMore).toHaveBeenCalledOnce()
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
  const list = reactive({
    rows,
    total: 2,
    state: 'end' as const,
    loadMore: rest,
    restart: rest,
    reload: rest,
  })
  const view = mount(PagedList, {
    props: { list },
    slots: { default: ({ row }) => h('details', (row as (typeof rows)[0]).id) },
  })
  return { list, rows, view }
}

test('an expanded row stays expanded when a new row appears above it', async () => {
  const { list, rows, view } = openList()
  view.findAll('details')[1]!.element.open = true
  list.rows = [{ id: 3 }, ...rows]
  await nextTick()
  expect(view.findAll('details[open]').map((part) => part.text())).toEqual(['2'])
})

test.each([
  ['row added at the top', [{ id: 3 }, { id: 1 }, { id: 2 }], 'none'],
  ['first row removed', [{ id: 2 }], 'none'],
  ['row added at the end', [{ id: 1 }, { id: 2 }, { id: 3 }], ''],
])('the list ignores taps for a moment only if its rows have moved: %s', async (_, after, pointerEvents) => {
  const { list, view } = openList()
  const { style } = view.get('ul').element as HTMLElement
  list.rows = after
  await nextTick()
  expect(style.pointerEvents).toBe(pointerEvents)
  await vi.waitFor(() => expect(style.pointerEvents).toBe(''))
})
