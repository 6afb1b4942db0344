import { beforeEach, expect, test, vi } from 'vitest'
import * as navigation from '@/navigation'
import * as apps from '@/platform/apps'
import { $goOutsideChain, $jumpLink } from './links'

vi.mock('@/navigation', { spy: true })
vi.mock('@/platform/apps', { spy: true })

const { openAddressAndDropTaps, openPage, showModal } = vi.mocked(navigation)
const { callPhone, hasApp, openOutside } = vi.mocked(apps)

beforeEach(() => {
  vi.clearAllMocks()
  openAddressAndDropTaps.mockResolvedValue(true)
  openPage.mockResolvedValue(true)
  showModal.mockResolvedValue(true)
  hasApp.mockResolvedValue(true)
  openOutside.mockResolvedValue(true)
  callPhone.mockReturnValue()
})

const opened = () => openOutside.mock.calls.map(([address]) => address)

test('a shop’s link opens in the shop’s app', async () => {
  await $jumpLink('https://item.jd.com/1.html?a=1&b=2')
  const [appLink] = opened()
  expect(appLink).toMatch(/^openApp\.jdMobile:\/\/virtual\?params=/)
  expect(JSON.parse(new URL(appLink!).searchParams.get('params')!).url).toBe('item.jd.com/1.html?a=1&b=2')

  await $jumpLink('http://m.taobao.com/i?id=1')
  expect(opened()[1]).toBe('taobao://m.taobao.com/i?id=1')

  await $jumpLink('https://detail.tmall.example/i?token=ajd8', 3)
  expect(opened()[2]).toBe('taobao://detail.tmall.example/i?token=ajd8')
  expect(showModal).not.toHaveBeenCalled()
})

test('without the shop’s app, a shop’s link opens in the browser unless the user declines', async () => {
  hasApp.mockResolvedValue(false)
  await $jumpLink('https://item.jd.com/1.html')
  expect(opened()).toEqual(['https://item.jd.com/1.html'])

  openOutside.mockImplementation(async (address) => address.startsWith('http'))
  await $jumpLink('https://m.taobao.com/i')
  expect(opened().slice(1)).toEqual(['taobao://m.taobao.com/i', 'https://m.taobao.com/i'])

  showModal.mockResolvedValue(false)
  await $jumpLink('https://mobile.yangkeduo.com/i')
  expect(opened()).not.toContain('https://mobile.yangkeduo.com/i')
})

test('other web addresses open inside the app, and pages by their path', async () => {
  const url = () => new URLSearchParams(openAddressAndDropTaps.mock.lastCall?.[0].split('?')[1]).get('url')
  await $jumpLink('https://a.example/?b=c&d=1')
  expect(url()).toBe('https://a.example/?b=c&d=1')
  await $jumpLink('www.a.example/b?c=pages')
  expect(url()).toBe('https://www.a.example/b?c=pages')
  await $jumpLink('tel:13800000001')
  expect(callPhone).toHaveBeenCalledWith('13800000001')
  await $jumpLink('pages/main/main')
  expect(openAddressAndDropTaps).toHaveBeenCalledWith('pages/main/main')
})

test.each(['javascript:alert("http://a.example")', 'file:///taobao', 'intent://jd', '', null])(
  'an unsafe or empty link opens nothing: %s',
  async (link) => {
    hasApp.mockResolvedValue(false)
    await $jumpLink(link)
    await $goOutsideChain(link ?? '')
    for (const open of [openOutside, openPage, openAddressAndDropTaps]) expect(open).not.toHaveBeenCalled()
  },
)
