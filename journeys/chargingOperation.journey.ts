import { expect, test } from 'vitest'
import { pullDown, usePhones } from './phone'

const { openAppAs } = usePhones()

test('an operator changes the price at one charging site without changing it at the other', async () => {
  const sites = '/sub-package/pages/select-community/select-communityChg'
  const page = await openAppAs('staff', sites)
  const fee = page.getByRole('article').filter({ hasText: '尖段' }).first().getByLabel('电费')
  async function openPrices(site: string) {
    await page.getByRole('button', { name: new RegExp(`^${site}.*市$`) }).tap()
    await page.getByRole('button', { name: '充电区信息' }).tap()
    await page.getByRole('tab', { name: '汽车费率' }).tap()
    await fee.waitFor()
  }
  const leave = async () => {
    await page.goBack()
    await page.getByRole('button', { name: '充电区信息' }).waitFor()
    await page.goBack()
    await page.getByRole('button', { name: '充电区信息' }).waitFor({ state: 'hidden' })
  }

  await openPrices('枫林小区')
  const former = await fee.inputValue()
  await leave()
  await openPrices('河畔科技园')
  await fee.fill('1.8888')
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByText('修改成功').waitFor()
  await leave()

  await openPrices('枫林小区')
  expect(await fee.inputValue()).toBe(former)
  await leave()
  await openPrices('河畔科技园')
  expect(await fee.inputValue()).toBe('1.8888')
})

test('a resident can drag the map to locate a private charger', async () => {
  const page = await openAppAs('resident', '/sub-package/pages/charge/PrivateStake')
  await page.getByRole('button', { name: '站点地址' }).tap()
  // Wait until the window has slid in.
  await page.locator('.place-map').tap({ trial: true })
  const map = page.locator('.leaflet-map-pane')
  const start = (await map.boundingBox())!
  await pullDown(page)
  await expect.poll(async () => (await map.boundingBox())!.y).toBeGreaterThan(start.y + 200)
})
