import { expect, test } from 'vitest'
import type { simulatedDoors as SimulatedDoors } from '../src/platform/simulatedDoors'
import { openLink, usePhones } from './phone'

declare const simulatedDoors: typeof SimulatedDoors

const { openApp, openAppAs } = usePhones()

test('a resident books a shared space, pays at the second attempt and gets the door code', async () => {
  const page = await openAppAs('resident', '/om-site/pages/space-list/space-list')
  await page.getByRole('button', { name: '共享工位 A03' }).tap()

  await page.getByText('请选择预约时间').tap()
  const picker = page.getByRole('dialog', { name: '预约服务时间' })
  await picker
    .getByRole('button', { name: /^(今天|星期)/ })
    .nth(4)
    .tap()
  await picker.getByRole('button', { name: /^10:30/ }).tap()
  await picker.getByRole('button', { name: '2小时' }).tap()
  // The app keeps the chosen time if the price can't be loaded at first.
  const refusal = { json: { code: 5, msg: '维护中' } }
  await page.route('**/getOmSiteAndServiceInfo*', (route) => route.fulfill(refusal), { times: 1 })
  await picker.getByRole('button', { name: '立即预约' }).tap()
  await page.getByText('维护中').first().waitFor()
  await picker.getByRole('button', { name: '立即预约' }).tap()
  // One hour, and two more half hours.
  await page.getByRole('status').getByText('￥20.00').waitFor()

  await page.getByText('优惠券').tap()
  await page.getByRole('checkbox').first().tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByRole('status').getByText('￥10.00').waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()

  // The booking exists, but isn't paid yet.
  const booking = page.getByRole('region', { name: '预约详情' })
  await booking.getByText('剩余00:14').waitFor()
  await booking.getByRole('button', { name: '支付' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '支付' }).tap()
  await booking.getByText('预约成功').first().waitFor()
  await booking.getByRole('button', { name: '开门码' }).tap()
  await page.getByRole('img', { name: '二维码' }).waitFor()
})

test('staff can refund a deposit, but no more than its amount', async () => {
  const page = await openAppAs(
    'staff',
    '/om-site/pages/examine-reservation-site-list/examine-reservation-site-list',
  )
  await page.getByRole('tab', { name: '待退款' }).tap()
  const refunds = page.getByRole('button', { name: '退款', exact: true })
  await refunds.nth(1).waitFor()
  await refunds.first().tap()

  await page.getByLabel('退款金额').fill('200.01')
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('退款金额不能大于押金 ￥200.00').first().waitFor()
  await page.getByLabel('退款金额').fill('150')
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('确定要退款 ￥150.00 吗？').waitFor()
  await page.getByRole('button', { name: '确认' }).last().tap()
  await page.getByText('退款成功').waitFor()
  await expect.poll(() => refunds.count()).toBe(1)
})

test('a guest without an account opens the room over Bluetooth after two failed attempts', async () => {
  const page = await openApp()
  await page.getByPlaceholder('请输入手机号').waitFor()
  await openLink(
    page,
    '/sub-package1/pages/online-booking-room/online-booking-room-two-next-step?devSn=1900000001&checkInStatus=1',
  )
  // The link claims that the guest has checked in, but the app starts with the first step.
  await page.getByRole('button', { name: '微信授权登录' }).tap()
  await page.getByRole('button', { name: '拒绝' }).tap()
  await page.getByText('授权失败').waitFor()
  expect(await page.getByRole('button', { name: '下一步' }).isDisabled()).toBe(true)
  await page.getByRole('button', { name: '微信授权登录' }).tap()
  await page.getByRole('button', { name: '139****0105' }).tap()
  await page.getByText('手机号获取成功').waitFor()

  await page.evaluate(() => delete simulatedDoors.near['1900000001'])
  await page.getByRole('button', { name: '下一步' }).tap()
  await page.getByText('开门失败(17)').waitFor()
  await page.evaluate(() => (simulatedDoors.bluetoothOn = false))
  await page.getByRole('button', { name: '蓝牙开门' }).tap()
  await page.getByText('请打开手机蓝牙').waitFor()
  await page.evaluate(() => {
    simulatedDoors.bluetoothOn = true
    simulatedDoors.near['1900000001'] = -50
  })
  await page.getByRole('button', { name: '蓝牙开门' }).tap()
  await page.getByText('开门成功').waitFor()
})
