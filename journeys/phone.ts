import { execFileSync } from 'node:child_process'
import { chromium, type Browser, type BrowserContextOptions, type Page } from 'playwright-core'
import { afterAll, beforeAll } from 'vitest'
import { appAddress, serveApp } from './server'

const executablePath = () =>
  process.env.CHROMIUM ?? execFileSync('which', ['chromium'], { encoding: 'utf8' }).trim()

/** Sample accounts. */
const people = {
  resident: { phone: '13800000001', password: 'Hestrel.1' },
  staff: { phone: '13800000002', password: 'Hestrel.2' },
  newcomer: { phone: '13800000004', password: 'Hestrel.4' },
}

export function usePhones() {
  serveApp()
  let browser: Browser
  beforeAll(async () => {
    browser = await chromium.launch({
      executablePath: executablePath(),
      args: [
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        '--no-first-run',
      ],
    })
  })
  afterAll(() => browser.close())

  /** Opens the app on a new phone, with nothing stored. */
  async function openApp(
    address = '',
    options: BrowserContextOptions = {},
    prepare?: (page: Page) => Promise<unknown>,
  ): Promise<Page> {
    const context = await browser.newContext({
      viewport: { width: 360, height: 780 },
      isMobile: true,
      hasTouch: true,
      locale: 'zh-CN',
      ...options,
    })
    const page = await context.newPage()
    // Leaves time for busy machines.
    page.setDefaultTimeout(60000)
    await prepare?.(page)
    await page.goto(appAddress + (address && `#${address}`))
    return page
  }

  /** Like `openApp`, but signs in, and opens the address from the home page. */
  async function openAppAs(person: keyof typeof people, address = '', options?: BrowserContextOptions) {
    const page = await openApp('', options)
    const { phone, password } = people[person]
    await signIn(page, phone, password)
    await page.getByText('访客授权').waitFor()
    if (address) await openLink(page, address)
    return page
  }

  return { openApp, openAppAs }
}

/** Opens a link while the app is running. */
export const openLink = (page: Page, address: string) =>
  page.evaluate((hash) => void (location.hash = hash), address)

export async function signIn(page: Page, phone: string, password: string) {
  await page.getByPlaceholder('请输入手机号').fill(phone)
  await page.getByPlaceholder('请输入密码').fill(password)
  await page.getByRole('checkbox').tap()
  await page.getByRole('button', { name: '手机号登录' }).tap()
}

/** Pulls the page down with a finger, to refresh it. */
export async function pullDown(page: Page) {
  const finger = await page.context().newCDPSession(page)
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: at.map((y) => ({ x: 180, y })) })
  await touch('touchStart', 300)
  for (let y = 320; y <= 600; y += 20) await touch('touchMove', y)
  await touch('touchEnd')
}
