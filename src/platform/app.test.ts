import { expect, test, vi } from 'vitest'
import { ensureHistoryEntry, launchAddress, onBackKey, onLinkOpened } from './app'

test('a link that arrives during the start becomes the launch address and doesn’t open twice', async () => {
  const open = vi.fn()
  location.hash = '/pages/area-select/area-select?type=3'
  await onLinkOpened(open)
  window.dispatchEvent(new Event('hashchange'))
  expect(launchAddress()).toBe('/pages/area-select/area-select?type=3')
  expect(open).not.toHaveBeenCalled()

  location.hash = '/mine/pages/about/about'
  await vi.waitFor(() => expect(open).toHaveBeenCalledExactlyOnceWith('/mine/pages/about/about'))
})

test('the app adds its browser history entry at the first tap, and no second one after a step back', async () => {
  history.replaceState(null, '')
  const added = vi.spyOn(history, 'pushState')
  await onBackKey(ensureHistoryEntry)
  expect(added).not.toHaveBeenCalled()
  document.body.click()
  history.replaceState('below', '')
  window.dispatchEvent(new Event('popstate'))
  expect(added).toHaveBeenCalledOnce()
})
