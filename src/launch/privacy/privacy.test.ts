import { beforeEach, expect, test, vi } from 'vitest'
import { removeStored } from '@/platform/storage'
import { askConsent } from '.'
// Imported here, so that its loading doesn't count towards the first test's time limit.
import './PrivacyDialog.vue'

const phone = vi.hoisted(() => ({ inShell: true, simulatesPhone: false, phoneSystem: 'android' }))
const quitApp = vi.hoisted(() => vi.fn())
vi.mock('@/platform/shell', () => phone)
vi.mock('@/platform/app', () => ({ quitApp }))

const buttons = () => [...document.querySelectorAll('button')]
async function ask() {
  let agreed = false
  void askConsent().then(() => (agreed = true))
  await vi.dynamicImportSettled()
  return { agreed: () => vi.waitFor(() => expect(agreed).toBe(true)), isAsked: buttons().length > 0 }
}

beforeEach(() => {
  removeStored('privacyConsent')
  document.body.innerHTML = '<div id="app"></div>'
})

test('the app waits until the user accepts the privacy policy, and asks only once', async () => {
  const { agreed } = await ask()
  buttons()[1]!.click()
  expect(quitApp).not.toHaveBeenCalled()
  buttons()[0]!.click()
  await agreed()
  expect((await ask()).isAsked).toBe(false)
})

test('the app closes when the user refuses the privacy policy twice', async () => {
  await ask()
  buttons()[1]!.click()
  buttons()[1]!.click()
  expect(quitApp).toHaveBeenCalledOnce()
})

test('an iPhone user isn’t asked to accept the privacy policy', async () => {
  phone.phoneSystem = 'ios'
  const { isAsked, agreed } = await ask()
  await agreed()
  expect(isAsked).toBe(false)
})
