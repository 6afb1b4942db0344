import { expect, test, vi } from 'vitest'

test('inside another site’s page nobody is signed in, also once somebody signs in elsewhere', async () => {
  localStorage.setItem('hestrel.userInfo', '"before"')
  vi.spyOn(window, 'parent', 'get').mockReturnValue({
    get localStorage(): Storage {
      throw new DOMException('', 'SecurityError')
    },
  } as never)
  vi.resetModules()
  const { openStore, readStored } = await import('./storage')
  await openStore()
  expect(readStored('userInfo')).toBeUndefined()
  window.dispatchEvent(new StorageEvent('storage', { key: 'hestrel.userInfo', newValue: '"since"' }))
  expect(readStored('userInfo')).toBeUndefined()
})
