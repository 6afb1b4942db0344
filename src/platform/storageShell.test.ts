import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { openShellStore } from './storageShell'

const phone = vi.hoisted(() => ({
  keys: new Map<string, string>(),
  preferences: new Map<string, string>(),
  isLocked: false,
  isBroken: false,
}))
vi.mock('@aparajita/capacitor-secure-storage', () => ({
  KeychainAccess: {},
  SecureStorage: {
    getItem: async (key: string) => {
      if (phone.keys.get(key) === 'lost') throw new Error('An OS error occurred (UnrecoverableKeyException)')
      return phone.isLocked ? null : (phone.keys.get(key) ?? null)
    },
    setItem: async (key: string, value: string) => {
      if (phone.isBroken) throw new Error('An unknown error occurred: ProviderException')
      phone.keys.set(key, value)
    },
    setDefaultKeychainAccess: async () => {},
    set: async () => {
      if (phone.isLocked || phone.isBroken) throw new Error('An OS error occurred (-25308)')
    },
  },
}))
vi.mock('@capacitor/preferences', () => ({
  Preferences: {
    keys: async () => ({ keys: [...phone.preferences.keys()] }),
    get: async ({ key }: { key: string }) => ({ value: phone.preferences.get(key) ?? null }),
    set: async ({ key, value }: { key: string; value: string }) => void phone.preferences.set(key, value),
    remove: async ({ key }: { key: string }) => void phone.preferences.delete(key),
  },
}))

async function openAgain() {
  const texts = new Map<string, string>()
  return { texts, save: await openShellStore(texts) }
}

beforeEach(async () => {
  phone.keys.clear()
  phone.preferences.clear()
  const { texts, save } = await openAgain()
  texts.set('old', '1')
  save('old')
  texts.set('userInfo', '{"name":"陈晓雨","accessToken":"secret"}')
  save('userInfo')
  await vi.waitFor(() => expect([...phone.preferences.keys()]).toEqual(['old', 'userInfo']))
  texts.delete('old')
  save('old')
  await vi.waitFor(() => expect([...phone.preferences.keys()]).toEqual(['userInfo']))
})

test('stored records are encrypted, and the app can read them at the next start', async () => {
  expect(atob(phone.preferences.get('userInfo')!)).not.toMatch(/secret|name/)
  expect((await openAgain()).texts.get('userInfo')).toBe('{"name":"陈晓雨","accessToken":"secret"}')
})

test('a record that is deleted while the phone saves it doesn’t come back', async () => {
  const { texts, save } = await openAgain()
  texts.set('userInfo', '{"name":"陈晓雨"}')
  save('userInfo')
  await Promise.resolve()
  texts.delete('userInfo')
  save('userInfo')
  await vi.waitFor(() => expect(phone.preferences.size).toBe(0))
})

test.each([
  ['that another phone has encrypted', () => phone.keys.clear()],
  ['whose key the phone has lost', () => phone.keys.set('store-key', 'lost')],
])('the app deletes records %s', async (_, happens) => {
  happens()
  expect((await openAgain()).texts.size).toBe(0)
  expect(phone.preferences.size).toBe(0)
})

test('an app that starts on a locked phone waits for the key and keeps the records', async () => {
  phone.isLocked = true
  const opening = openAgain()
  setTimeout(() => (phone.isLocked = false), 100)
  expect((await opening).texts.get('userInfo')).toContain('secret')
  expect(phone.keys.size).toBe(1)
})

test('the app starts on a phone whose key store never works', async () => {
  phone.keys.set('store-key', 'lost')
  phone.isBroken = true
  vi.useFakeTimers()
  onTestFinished(() => {
    vi.useRealTimers()
    phone.isBroken = false
  })
  const opening = openAgain()
  await vi.advanceTimersByTimeAsync(5000)
  expect((await opening).texts.size).toBe(0)
})
