import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { stack } from '@/navigation'
import { openAsPage } from '@/test/page'
import WebView from './WebView.vue'

const phone = vi.hoisted(() => ({ inShell: true, simulatesPhone: false, phoneSystem: 'ios' }))
const browser = vi.hoisted(() => ({ opened: [] as string[], close: () => {} }))
vi.mock('@/platform/shell', () => phone)
vi.mock('@capacitor/inappbrowser', () => ({
  DefaultWebViewOptions: {},
  InAppBrowser: {
    addListener: async (_: string, close: () => void) => {
      browser.close = close
      return { remove: async () => {} }
    },
    openInWebView: async ({ url }: { url: string }) => void browser.opened.push(url),
  },
}))

const show = (src: string) => openAsPage(defineComponent(() => () => h(WebView, { src })))
beforeEach(() => void browser.opened.splice(0))

document.head.innerHTML = `<meta http-equiv="Content-Security-Policy" content="script-src 'self'">`

test('the shell frames the maker’s site, which may lead nowhere else', async () => {
  const app = await show('/web/#/protocol')
  expect(app.find('iframe').attributes('src')).toContain('/web/#/protocol')
  expect(document.querySelector('meta[content^=frame-src]')?.getAttribute('content')).toBe(
    `frame-src ${location.origin}`,
  )
  expect(browser.opened).toEqual([])
  app.unmount()
})

test.each(['https://shop.example/a?b=1', '//shop.example/a?b=1', 'https:shop.example/a?b=1'])(
  'somebody else’s page %s opens beside the shell, and its page closes with it',
  async (src) => {
    const app = await show(src)
    expect(app.find('iframe').exists()).toBe(false)
    await vi.waitFor(() => expect(browser.opened).toHaveLength(1))
    expect(browser.opened[0]).toMatch(/^https?:\/\/shop.example\/a\?b=1$/)
    browser.close()
    await vi.waitFor(() => expect(stack).toHaveLength(1))
    app.unmount()
  },
)

test('a browser frames it, and offers to open it outside', async () => {
  phone.inShell = false
  const app = await show('https://shop.example/a')
  expect(app.find('iframe').exists()).toBe(true)
  expect(app.find('iframe + a').attributes('href')).toBe('https://shop.example/a')
  app.unmount()
})
