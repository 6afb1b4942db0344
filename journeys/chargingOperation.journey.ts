import { expect, test } from 'vitest'
import type { Page } from 'playwright-core'
import { pullDown, usePhones } from './phone'

const { openAppAs } = usePhones()

test('a resident reserves a charger at a free time, finds the reservation and cancels it', async () => {
  const page = await openAppAs('resident', '/charging/pages/site-details?id=5101')
  await page.getByRole('tab', { name: '交流' }).tap()
  const charger = page.getByRole('article').filter({ hasText: '502' })
  await charger.getByRole('button', { name: '预约充电' }).tap()
  await page.getByLabel('车位信息').fill('B1-018')
  await page.getByLabel('手机号').fill('13800000001')

  // Another user has booked the morning of the day after tomorrow.
  await page.getByText('预约服务时间').first().tap()
  await page.getByRole('tab').nth(2).tap()
  const slot = (name: string) => page.getByRole('button', { name })
  await slot('09:00 已约满').waitFor()
  expect(await slot('11:40').isDisabled()).toBe(true)
  await slot('12:00 可预约').tap()
  await slot('13:20 可预约').tap()
  await page.getByRole('button', { name: '确认预约' }).tap()
  await page.getByText('12:00:00 -- 13:59:59').waitFor()

  const send = page.getByRole('button', { name: '提交预约' })
  const confirm = page.getByRole('button', { name: '确认', exact: true })
  await send.tap()
  await confirm.tap()
  await page.getByText('请输入车牌号').last().waitFor()
  await page.getByRole('button', { name: '取消', exact: true }).tap()
  await typePlate(page, '粤B12345')
  await send.tap()
  await confirm.tap()

  const reservation = page.getByRole('article').filter({ hasText: '12:00:00' })
  await reservation.getByText('预约成功').waitFor()
  await reservation.getByRole('button', { name: '取消预约' }).tap()
  await page.getByPlaceholder('请输入取消原因').fill('行程有变')
  await confirm.tap()
  await reservation.getByText('行程有变').waitFor()
  expect(await reservation.getByRole('button', { name: '取消预约' }).count()).toBe(0)
})

async function typePlate(page: Page, plate: string) {
  await page.getByRole('button', { name: '车牌号' }).tap()
  for (const letter of plate) await page.getByRole('button', { name: letter, exact: true }).last().tap()
  await page.getByRole('button', { name: '确定' }).last().tap()
}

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
