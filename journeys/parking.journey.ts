import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()

/** Opens the link in the QR code at a lane. */
function scan(page: Page, lane: string, scene: number) {
  const code = `https://hestrel.example/park?communityId=201&scene=${scene}&deviceId=${lane}`
  const link = `/sub-package1/pages/parkHelper/payLoading?q=${encodeURIComponent(code)}`
  return openLink(page, link)
}

test('a driver pays at the exit with coupons and then owes nothing more', async () => {
  const page = await openAppAs('resident')
  await scan(page, '3002', 2)

  // The car park applies the first coupon automatically.
  await page.getByText('粤B12345', { exact: true }).waitFor()
  await page.getByText('￥ 15.00').waitFor()
  await page.getByText('停车券').tap()
  await page.getByRole('checkbox').nth(1).tap()
  await page.getByText('￥ 12.00').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()

  await page.getByRole('button', { name: '支付', exact: true }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await page.getByText('取消支付').waitFor()
  await page.getByRole('button', { name: '支付', exact: true }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '支付' }).tap()
  await page.getByRole('heading', { name: '支付成功' }).first().waitFor()

  await scan(page, '3002', 2)
  await page.getByText('在规定时间内，无需缴费！').waitFor()
  expect(await page.getByRole('button', { name: /支付|确认/ }).count()).toBe(0)
})

test('a driver whose car has no plate enters and leaves by scanning the codes at the lanes', async () => {
  const page = await openAppAs('resident')
  await scan(page, '3004', 5)
  await page.getByText('1.请使用入场时使用的同一手机').waitFor()

  await scan(page, '3003', 5)
  await page.getByText('西门无牌车入口').waitFor()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByText('操作成功').first().waitFor()
  await page.getByText('无牌0001').waitFor()

  await scan(page, '3004', 5)
  await page.getByText('在规定时间内，无需缴费！').waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('heading', { name: '支付成功' }).first().waitFor()
})

test('a resident applies for a monthly parking card and pays for it after approval', async () => {
  const page = await openAppAs('resident', '/sub-package/pages/payment/month-card-manage')
  await page.getByRole('button', { name: '申办月卡' }).tap()
  await page.getByLabel('姓名').fill('陈晓雨')
  await page.getByRole('button', { name: '车牌号码', exact: true }).tap()
  for (const key of '粤A88888') await page.getByRole('button', { name: key, exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await page.getByLabel('办理类型').selectOption('月卡')
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByText('请选择时长').last().waitFor()
  await page.getByLabel('办理时长').selectOption('3个月')
  await page.getByLabel('备注').fill('新车')
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByText('待审核').waitFor()

  // Wait until the property office has approved the request.
  await page.waitForTimeout(3500)
  await page.goBack()
  await page.getByRole('button', { name: '历史记录' }).tap()
  await page.getByText('粤A88888').waitFor()
  await page.getByRole('button', { name: '去支付' }).tap()
  await page.getByText('450.00元').waitFor()
  await page.getByRole('button', { name: '支付' }).tap()
  await page.getByRole('button', { name: '打开' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '支付' }).tap()
  await page.getByText('办理成功').first().waitFor()

  await openLink(page, '/sub-package/pages/payment/month-card-manage')
  await page.getByRole('region', { name: '我的月卡' }).getByText('粤A88888').last().waitFor()
})

test('a double tap that confirms a plate doesn’t also issue the coupon with the button below', async () => {
  const page = await openAppAs('resident')
  await page.setViewportSize({ width: 390, height: 844 })
  await openLink(page, '/sub-package1/pages/discount-template/discount-template')
  await page.getByRole('button', { name: '发放优惠券' }).first().tap()
  await page.getByText('请输入车牌号').tap()
  for (const key of '粤B12345') await page.getByRole('button', { name: key, exact: true }).last().tap()

  const sent: string[] = []
  page.on('request', (request) => void (request.url().includes('sendCoupon') && sent.push(request.url())))
  // The form's own button lies below this point.
  await page
    .getByRole('button', { name: '确定' })
    .first()
    .dblclick({ position: { x: 260, y: 20 } })
  const issue = page.getByRole('dialog', { name: '发放优惠券' }).getByRole('button', { name: '确定' })
  await issue.tap()
  await page.getByText('操作成功').waitFor()
  expect(sent).toHaveLength(1)
})
