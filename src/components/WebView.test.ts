import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { openAddress, openPage, registerPages, stack } from '@/navigation'
import { hasNestedAddress } from '@/platform/webFrame'
import { openAsPage } from '@/test/page'
import WebView from './WebView.vue'

const phone = vi.hoisted(() => ({ inShell: true, simulatesPhone: false, phoneSystem: 'ios' }))
const browser = vi.hoisted(() => ({ opened: [] as string[], close: () => {}, hasTabs: true }))
vi.mock('@/platform/shell', () => phone)
vi.mock('@capacitor/inappbrowser', () => ({
  DefaultSystemBrowserOptions: {},
  InAppBrowser: {
    addListener: async (_: string, close: () => void) => {
      browser.close = close
      return { remove: async () => {} }
    },
    async openInSystemBrowser({ url }: { url: string }) {
      if (!browser.hasTabs) throw new Error('no browser with tabs')
      // The plug-in may report the end of the previous tab late.
      browser.close()
      browser.opened.push(url)
    },
    // iOS reports nothing when the app itself closes the tab.
    close: async () => void browser.opened.push('closed'),
  },
}))
vi.mock('@capacitor/app-launcher', () => ({
  AppLauncher: {
    async openUrl({ url }: { url: string }) {
      browser.opened.push(`outside ${url}`)
      return { completed: true }
    },
  },
}))

const show = (src: string) => openAsPage(defineComponent(() => () => h(WebView, { src })))
beforeEach(() => void browser.opened.splice(0))

document.head.innerHTML = `<meta http-equiv="Content-Security-Policy" content="script-src 'self'">`

test('the shell frames the app’s own web pages and blocks frames from other servers', async () => {
  const app = await show('/web/#/protocol')
  expect(app.find('iframe').attributes('src')).toContain('/web/#/protocol')
  expect(document.querySelector('meta[content^=frame-src]')?.getAttribute('content')).toBe(
    `frame-src ${location.origin}`,
  )
  expect(browser.opened).toEqual([])
  app.unmount()
})

const shop = /^https?:\/\/shop.example\/a\?b=1$/
test.each([
  ['https://shop.example/a?b=1', shop],
  ['//shop.example/a?b=1', shop],
  ['https:shop.example/a?b=1', shop],
  // A file that another user has uploaded.
  ['/web/../uploads/1.html', /\/uploads\/1.html$/],
  ['/web/..%2fuploads/1.html', /uploads\/1.html$/],
])('the shell opens %s in a browser tab and goes back when the tab closes', async (src, opened) => {
  const app = await show(src)
  expect(app.find('iframe').exists()).toBe(false)
  await vi.waitFor(() => expect(browser.opened).toHaveLength(1))
  expect(browser.opened[0]).toMatch(opened)
  browser.close()
  await vi.waitFor(() => expect(stack).toHaveLength(1))
  app.unmount()
})

test('an incoming call closes the browser tab, which reopens after the call', async () => {
  registerPages({ '/sub-package/pages/room/room': async () => ({ default: { render: () => h('p') } }) })
  const address = 'https://shop.example/a'
  const app = await show(address)
  await vi.waitFor(() => expect(browser.opened).toEqual([address]))
  await openPage('/sub-package/pages/room/room')
  await vi.waitFor(() => expect(browser.opened).toEqual([address, 'closed']))
  stack.pop()
  await vi.waitFor(() => expect(browser.opened).toEqual([address, 'closed', address]))
  app.unmount()
})

test('the shell opens an external page in the phone’s browser if in-app tabs are unavailable', async () => {
  browser.hasTabs = false
  const app = await show('https://shop.example/a')
  await vi.waitFor(() => expect(stack).toHaveLength(1))
  expect(browser.opened).toEqual(['outside https://shop.example/a'])
  app.unmount()
})

test('a browser frames an external page unless a link opened it, and always offers a new window', async () => {
  phone.inShell = false
  const app = await show('https://shop.example/a')
  expect(app.find('iframe').exists()).toBe(true)
  expect(app.find('iframe + a').attributes('href')).toBe('https://shop.example/a')
  await openAddress('/pages/to-link/to-link')
  expect(app.findAll('.web-view a')).toHaveLength(2)
  expect(app.findAll('iframe')).toHaveLength(1)
  app.unmount()
})

const menu = { icon: 'https://files.example/1.png' }
test.each([
  ['invoice/downloadInvoice?url=https%3A%2F%2Ffiles.example%2F1.pdf', true],
  ['invoice/downloadInvoice?url=https%253A%252F%252Ffiles.example%252F1.pdf', true],
  ['invoice/downloadInvoice?type=1&url=%2F%2Ffiles.example', true],
  ['invoice/downloadInvoice?url=java%09script%3Aalert()', true],
  ['trtc/index?aesCommunityId=%2Fa%2Bb%3D', false],
  ['video/tgDevCall?devName=Tor%3A1', false],
  [`oneCodePass/trtc?menuObj=${encodeURIComponent(JSON.stringify(menu))}`, false],
])('the web page %s could redirect to an address in its link: %s', (page, leads) => {
  expect(hasNestedAddress(`https://hestrel.example/web/#/${page}`)).toBe(leads)
})
