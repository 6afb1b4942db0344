import { expect, test } from 'vitest'
import type { Page } from 'playwright-core'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()
const here = { geolocation: { latitude: 22.5436, longitude: 113.9463 }, permissions: ['geolocation'] }

test('a resident scans a charger’s code, tops up the wallet, and starts and stops a charge', async () => {
  const page = await openAppAs('resident', '', here)
  const code = encodeURIComponent('https://hestrel.example/c?devSn=417&port=2')
  await openLink(page, `/pages/convenient-charging/convenient-charging?q=${code}`)
  const start = page.getByRole('button', { name: '开始充电' })
  await page.getByRole('radio', { name: '2 空闲', checked: true }).waitFor()
  await page.getByRole('radio', { name: '6小时' }).tap()
  await start.tap()
  await page.getByText('余额不足，请先充值').waitFor()

  await page.getByRole('radio', { name: '20￥', exact: true }).tap()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await page.getByText('取消支付').waitFor()
  await page.getByRole('button', { name: '确认支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '支付' }).tap()

  // After paying, the page keeps the choices and shows the new balance.
  await page.getByText('￥20.20').first().waitFor()
  expect(await page.getByRole('radio', { name: '6小时' }).isChecked()).toBe(true)
  await start.tap()
  await page.getByText('预计充电时长：').waitFor()
  await page.getByText('充电中', { exact: true }).waitFor()
  await page.getByRole('button', { name: '停止' }).tap()
  await page.getByText('停止充电成功').waitFor()
  await page.getByText('远程控制停止').waitFor({ timeout: 20000 })

  await openLink(page, '/sub-package/pages/convenient-charging/chargingRecord')
  await page.getByText('总数：13').waitFor()
  await page.getByLabel('结束类型').selectOption('远程控制停止')
  await page.getByText('总数：1', { exact: true }).waitFor()
})

test('a resident finds a charging station by name and opens one of its chargers', async () => {
  const page = await openAppAs('resident', '/charging/pages/convenient-charging/charging-details', here)
  await page.getByRole('dialog').getByRole('button', { name: '确认授权' }).waitFor({ state: 'detached' })
  await page.getByPlaceholder('请输入').fill('枫林路')
  await page.getByRole('button', { name: '枫林小区充电站' }).tap()
  await page.getByText('充电期间免费停车2小时').waitFor()
  await page.getByRole('tab', { name: /交流/ }).tap()
  await page.getByRole('button', { name: '502', exact: true }).tap()
  await page.getByText('东区02交流桩').waitFor()
  await page.getByText('该场站支持填写车牌').waitFor()
})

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
