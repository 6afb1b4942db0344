import { expect, test, vi } from 'vitest'
import { launchAddress, onLinkOpened } from './app'

test('a link that comes while the app starts is opened, once', async () => {
  const open = vi.fn()
  location.hash = '/pages/area-select/area-select?type=3'
  await onLinkOpened(open)
  window.dispatchEvent(new Event('hashchange'))
  expect(launchAddress()).toBe('/pages/area-select/area-select?type=3')
  expect(open).not.toHaveBeenCalled()

  location.hash = '/mine/pages/about/about'
  await vi.waitFor(() => expect(open).toHaveBeenCalledExactlyOnceWith('/mine/pages/about/about'))
})
