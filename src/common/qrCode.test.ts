import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openPage, registerPages } from '@/navigation'
import { openAsPage } from '@/test/page'
import { scanCode } from './qrCode'

const cancel = vi.hoisted(() => ({ scan: () => {} }))
vi.mock('@/platform/scanner', () => ({
  CameraRefused: class extends Error {},
  readCode: () => new Promise<void>((resolve) => (cancel.scan = resolve)),
  closeScanner: () => cancel.scan(),
}))

test('an incoming call closes the scanner', async () => {
  const page = defineComponent(() => () => h('p'))
  await openAsPage(page)
  registerPages({ '/sub-package/pages/room/room': async () => ({ default: page }) })
  const scanning = scanCode()
  await openPage('/sub-package/pages/room/room')
  expect(await scanning).toBeUndefined()
})
