import { expect, test } from 'vitest'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()

test('a list fills a tall screen, and retries a failed page only when the user taps', async () => {
  const page = await openAppAs('resident', '', { viewport: { width: 360, height: 1600 } })
  await page.getByLabel('关闭').tap()
  await page.getByRole('button', { name: '我的', exact: true }).tap()

  let fails = false
  let requests = 0
  await page.route('**/accEventlog/app/getOpenDoorLog*', (route) => {
    requests++
    return fails ? route.fulfill({ json: { code: 5, msg: '维护中' } }) : route.continue()
  })
  await page.getByText('开门记录').tap()
  const rows = page.getByRole('region', { name: '开门记录' }).locator('.paged-list > li')
  await expect.poll(() => rows.count()).toBeGreaterThan(14)

  fails = true
  const before = requests
  await rows.last().scrollIntoViewIfNeeded()
  const again = page.getByRole('button', { name: '加载失败' })
  await again.waitFor()
  await page.waitForTimeout(500)
  expect(requests).toBe(before + 1)

  fails = false
  const shown = await rows.count()
  await again.tap()
  await expect.poll(() => rows.count()).toBeGreaterThan(shown)
})

test('a list retries a page that failed to preload once the user scrolls to the end', async () => {
  const page = await openAppAs('staff')
  const refused = new Set<string>()
  await page.route('**/sqBuilding/app/getListByPage*', (route) => {
    const at = new URL(route.request().url()).searchParams.get('currPage')!
    const fails = at === '2' && !refused.has(at) && refused.add(at)
    const list = Array.from({ length: Number(at) < 3 ? 10 : 0 }, (_, row) => ({ name: `${at}-${row}` }))
    return route.fulfill({ json: fails ? { code: 5, msg: '维护中' } : { code: 0, data: { list } } })
  })
  await openLink(page, '/property/pages/housing-manage/my-house-list')
  const rows = page.getByRole('region', { name: '楼栋' }).locator('.paged-list > li')
  await page.getByRole('button', { name: '加载失败' }).waitFor()
  expect(await rows.count()).toBe(10)
  await page.getByRole('button', { name: '加载失败' }).scrollIntoViewIfNeeded()
  await expect.poll(() => rows.count()).toBe(20)
})
