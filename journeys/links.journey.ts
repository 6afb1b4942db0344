import { expect, test } from 'vitest'
import { openLink, signIn, usePhones } from './phone'

const { openApp, openAppAs } = usePhones()

test('a link opens its page only once, not again when the user goes back or reloads', async () => {
  const page = await openApp('/mine/pages/feedback/feedback-list')
  await page.getByText('登录已过期').waitFor()
  await signIn(page, '13800000001', 'Hestrel.1')

  const announcement = page.getByText('电梯检修通知')
  await announcement.waitFor()
  await page.goBack()
  await announcement.waitFor({ state: 'hidden' })
  await page.goBack()
  await page.getByText('再次返回退出应用').waitFor()
  await page.reload()
  await page.getByText('访客授权').waitFor()

  const openAbout = async () => {
    await openLink(page, '/mine/pages/about/about')
    await page.getByRole('region', { name: '关于' }).waitFor()
  }
  await openAbout()
  await page.goBack()
  await page.getByText('访客授权').waitFor()

  await openAbout()
  await page.reload()
  await page.getByText('访客授权').waitFor()
})

test('the app ignores the room name and the price in a link', async () => {
  const page = await openAppAs('staff')
  const open = async (path: string, values: Record<string, unknown>, shown: string) => {
    const pairs = Object.entries(values).map(
      ([key, value]) => `${key}=${encodeURIComponent(JSON.stringify(value))}`,
    )
    await openLink(page, `${path}?${pairs.join('&')}`)
    await page.getByText(shown).last().waitFor()
    expect(await page.getByText('冒名').count()).toBe(0)
  }
  const named = { id: '501', communityId: '203', name: '冒名' }
  await open('/property/pages/housing-manage/look-over-tenant', { house: named }, '枫林小区/1栋/1801')
  await open('/invoice/pages/bill-apply/bill-apply', { orderIds: 1, total: '冒名' }, '合计 ￥0.00')
})

test('a page opened by a link ignores taps at first, so a user who is typing opens no door', async () => {
  const page = await openAppAs('resident')
  // From a minute ahead on, time passes for the app only when the test says so, however slow the machine is.
  await page.clock.install()
  await page.clock.pauseAt(Date.now() + 60_000)
  await openLink(page, '/sub-package1/pages/open-door-mobile-phone/openDoorMobilePhone')
  const door = page.getByRole('button', { name: /1栋大堂/ })
  await door.waitFor()
  const { x, y, width, height } = (await door.boundingBox())!
  const isHit = () =>
    page.evaluate(
      ([x, y]) => document.elementFromPoint(x!, y!)!.closest('button, [role=button]') !== null,
      [x + width / 2, y + height / 2],
    )
  // The animation of a new page also ignores taps, but ends earlier.
  await expect.poll(() => page.evaluate(() => document.getAnimations().length)).toBe(0)
  // The time that a page takes to load, and the time until the next key when somebody types a plate.
  await page.clock.runFor(150 + 350)
  expect(await isHit()).toBe(false)
  await page.clock.runFor(1000)
  expect(await isHit()).toBe(true)
})
