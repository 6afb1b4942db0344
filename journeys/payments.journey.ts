import { expect, test } from 'vitest'
import { usePhones } from './phone'

const { openAppAs } = usePhones()

test('a resident selects a bill, pays it in the mini-program and finds it in the history', async () => {
  const page = await openAppAs('resident', '/sub-package/pages/payment/life-payment')
  await page.getByRole('checkbox', { name: '垃圾清运费' }).tap()
  await page.getByRole('checkbox', { name: '公共能耗分摊' }).tap()
  await page.getByText('￥0.30').waitFor()
  await page.getByRole('checkbox', { name: '公共能耗分摊' }).tap()
  await page.getByRole('button', { name: '立即结算' }).tap()

  const handOver = page.getByRole('dialog')
  expect(await handOver.textContent()).toMatch(/"accessToken":"\*+".*"allCount":0.1,/)
  await handOver.getByRole('button', { name: '打开' }).tap()
  await page.getByRole('button', { name: '支付', exact: true }).tap()
  await page.getByText('支付成功').waitFor()

  await page.goBack()
  await page.getByText('垃圾清运费').waitFor({ state: 'detached' })
  await page.getByRole('button', { name: '历史记录' }).tap()
  await page.getByText('0.10', { exact: true }).waitFor()
})

test('a resident can still pay after declining the notice, a server error and a cancelled payment', async () => {
  const page = await openAppAs(
    'resident',
    '/sub-package/pages/payment/life-payment?platformType=1&communityId=203',
  )
  await page.getByRole('checkbox', { name: '第1期维修分摊' }).tap()
  await page.getByRole('button', { name: '立即结算' }).tap()
  await page.getByRole('button', { name: '打开' }).tap()

  const notice = page.getByText('每月5日前缴费')
  await notice.waitFor()
  await page.getByRole('button', { name: '取消' }).tap()
  await notice.waitFor({ state: 'detached' })

  const settle = async () => {
    await page.getByRole('button', { name: '立即结算' }).tap()
    await page.getByRole('button', { name: '确认' }).tap()
  }
  await page.route('**/payByOrderIds', (route) => route.fulfill({ json: { code: 5, msg: '系统维护' } }), {
    times: 1,
  })
  await settle()
  await page.getByText('系统维护').waitFor()
  await settle()
  await page.getByRole('dialog').getByRole('button', { name: '取消' }).tap()
  await page.getByText('取消支付').waitFor()
  await settle()
  await page.getByRole('button', { name: '支付', exact: true }).tap()
  await page.getByText('支付成功').waitFor()
})
