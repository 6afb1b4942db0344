import { expect, test } from 'vitest'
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
