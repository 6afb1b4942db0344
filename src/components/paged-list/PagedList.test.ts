import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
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
