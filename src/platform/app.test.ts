import { expect, test, vi } from 'vitest'
import { ensureHistoryEntry, launchAddress, onBackKey, onLinkOpened } from './app'

test('a link that arrives while the app runs opens its page', async () => {
  const open = vi.fn()
  await onLinkOpened(open)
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

test('the app opens with a link that has arrived while it was starting', async () => {
  history.replaceState(null, '', '#/pages/privacy/privacy')
  await onLinkOpened(() => {})
  expect(launchAddress()).toBe('/pages/privacy/privacy')
})
