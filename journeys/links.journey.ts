import { test } from 'vitest'
import { signIn, usePhones } from './phone'

const openApp = usePhones()

test('a link opens its page once; later steps back and reloads keep to what the user does', async () => {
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

  const openLink = async () => {
    await page.evaluate(() => (location.hash = '/mine/pages/about/about'))
    await page.getByRole('region', { name: '关于' }).waitFor()
  }
  await openLink()
  await page.goBack()
  await page.getByText('访客授权').waitFor()

  await openLink()
  await page.reload()
  await page.getByText('访客授权').waitFor()
})
