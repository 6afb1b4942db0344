import { expect, test, vi } from 'vitest'
import { leavesOuterFrame } from './outerFrame'

test('inside another site’s page, the app shows only a link that opens it in a new tab', () => {
  document.body.innerHTML = '<div id="app"></div>'
  expect(leavesOuterFrame()).toBe(false)
  vi.spyOn(window, 'parent', 'get').mockReturnValue({
    get document(): Document {
      throw new DOMException('', 'SecurityError')
    },
  } as never)
  expect(leavesOuterFrame()).toBe(true)
  expect(document.querySelector('#app a')).toMatchObject({ href: location.href, target: '_blank' })
})
