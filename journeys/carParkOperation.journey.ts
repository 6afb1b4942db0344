import { expect, test } from 'vitest'
import { usePhones } from './phone'

const { openAppAs } = usePhones()

test('staff let in a waiting car and close the gate, but can’t let out a car with unpaid fees', async () => {
  const page = await openAppAs('staff', '/sub-package1/pages/brake/brake')
  await page.getByRole('button', { name: '东门入口' }).tap()
  await page.getByRole('button', { name: '确认入场', exact: true }).tap()
  // An earlier car has such an entry too, so wait for the second one.
  await page.getByRole('button', { name: '入场成功' }).nth(1).waitFor()
  expect(await page.getByRole('button', { name: '确认入场', exact: true }).count()).toBe(0)

  await page.getByRole('button', { name: '关闸' }).tap()
  const question = page.getByRole('dialog', { name: '关闸' })
  await question.getByRole('radio', { name: '车牌无法识别' }).tap()
  await question.getByRole('button', { name: '确认' }).tap()
  await page.getByText('操作成功').waitFor()
  await question.waitFor({ state: 'hidden' })

  await page.getByRole('button', { name: '手动出场' }).tap()
  const form = page.getByRole('region', { name: '手动出场' })
  await form.getByRole('button', { name: '车牌号' }).tap()
  for (const key of '粤B66666') await page.getByRole('button', { name: key, exact: true }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await form.getByLabel('出场设备').selectOption('东门出口')
  await form.getByRole('button', { name: '确定' }).tap()
  await page.getByText('请先缴纳停车费用').waitFor()
  await form.getByRole('button', { name: '粤B66666' }).waitFor()
})

test('staff can’t open the gate by hand while a car’s free exit is still being sent', async () => {
  const page = await openAppAs('staff', '/sub-package1/pages/brake/brake')
  let answer = () => {}
  await page.route('**/parkInfo/app/freePass', async (route) => {
    await new Promise<void>((resolve) => (answer = resolve))
    await route.fulfill({ json: { code: 0, msg: '' } })
  })
  await page.getByRole('button', { name: '东门出口' }).tap()
  await page.getByRole('button', { name: '免费放行' }).tap()
  const question = page.getByRole('dialog', { name: '免费放行' })
  await question.getByRole('radio', { name: '特殊车辆' }).tap()
  await question.getByRole('button', { name: '确认' }).tap()
  await question.getByRole('button', { name: '取消' }).tap()
  const gate = page.getByRole('button', { name: '开闸', exact: true })
  expect(await gate.isDisabled()).toBe(true)
  answer()
  await page.getByText('操作成功').waitFor()
  await gate.tap()
  await page.getByRole('dialog', { name: '开闸' }).waitFor()
})

test('staff issue, extend and cancel a monthly parking card', async () => {
  const page = await openAppAs('staff', '/sub-package1/pages/parkHelper/monthCarManagement')
  await page.getByRole('button', { name: '新增月卡' }).tap()
  const form = page.getByRole('region', { name: '新增月卡' })
  await form.getByLabel('月卡类型').selectOption('月卡')
  await form.getByRole('button', { name: '车牌号码', exact: true }).tap()
  for (const key of '粤C20260') await page.getByRole('button', { name: key, exact: true }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '确定' }).tap()
  await form.getByLabel('办理时长').selectOption('3个月')
  await form.getByLabel('套餐').selectOption('商户套餐')
  expect(await form.getByLabel('支付费用').inputValue()).toBe('599.7')
  await form.getByRole('button', { name: '提交' }).tap()

  const list = page.getByRole('region', { name: '月卡管理' })
  const card = list.getByRole('article').filter({ hasText: '粤C20260' })
  const end = card.getByText(/^\d{4}-\d\d-\d\d /)
  const first = await end.textContent()
  await card.getByRole('button', { name: '延期' }).tap()
  const extension = page.getByRole('region', { name: '月卡延期' })
  await extension.getByLabel('办理时长').selectOption('1个月')
  expect(await extension.getByLabel('支付费用').inputValue()).toBe('199.9')
  await extension.getByRole('button', { name: '提交' }).tap()
  await extension.waitFor({ state: 'detached' })
  await expect.poll(() => end.textContent()).not.toBe(first)

  await card.getByRole('button', { name: '退卡' }).tap()
  await page.getByRole('dialog').getByRole('button', { name: '同意' }).tap()
  await card.waitFor({ state: 'detached' })
})
