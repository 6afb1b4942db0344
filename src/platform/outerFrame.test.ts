import { expect, test, vi } from 'vitest'
import { blockIfFramed } from './outerFrame'

test('inside another site’s page, the app shows only a link that opens it in a new tab', () => {
  document.body.innerHTML = '<div id="app"></div>'
  expect(blockIfFramed()).toBe(false)
  vi.spyOn(window, 'parent', 'get').mockReturnValue({
    get document(): Document {
      throw new DOMException('', 'SecurityError')
    },
  } as never)
  expect(blockIfFramed()).toBe(true)
  expect(document.querySelector('#app a')).toMatchObject({ href: location.href, target: '_blank' })
})
