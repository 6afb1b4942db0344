import { expect, test } from 'vitest'
import { pullDown, usePhones } from './phone'

const { openAppAs } = usePhones()

test('a resident signs in, switches to another community and refreshes the home page', async () => {
  const page = await openAppAs('resident')

  await page.getByText('电梯检修通知').waitFor()
  await page.getByLabel('关闭').tap()
  expect(await page.getByText('切换身份').count()).toBe(0)

  await page.getByRole('button', { name: '枫林小区' }).tap()
  await page.getByText('河畔科技园').tap()
  await page.getByText('园区停车场改造').waitFor()
  await page.getByLabel('关闭').tap()
  // Office parks have their own texts and functions.
  await page.getByText('我的空间').waitFor()
  await page.getByText('园区超市').waitFor()

  const refreshed = page.waitForRequest(/getHomePageData\?communityId=202/)
  await pullDown(page)
  await refreshed
  await page.getByRole('button', { name: '河畔科技园' }).waitFor()
})

test('staff keep their chosen home view after a reload', async () => {
  const page = await openAppAs('staff')
  await page.getByLabel('关闭').tap()
  await page.getByText('切换身份').tap()
  await page.getByText('尊敬的管理员').waitFor()
  await page.reload()
  await page.getByText('报修审核').waitFor()
})
