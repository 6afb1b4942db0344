import { expect, test } from 'vitest'
import type { simulatedDoors as SimulatedDoors } from '../src/platform/simulatedDoors'
import { openLink, usePhones } from './phone'

declare const simulatedDoors: typeof SimulatedDoors

const { openAppAs } = usePhones()

/** Opens the device list of a community with flats to let. */
async function openDevices() {
  const page = await openAppAs('staff')
  await page.getByLabel('关闭').tap()
  await page.getByRole('button', { name: '枫林小区' }).tap()
  await page.getByRole('button', { name: '安居公寓' }).tap()
  await page.getByRole('button', { name: '安居公寓' }).waitFor()
  await openLink(page, '/device/pages/dev-manage/dev-manage')
  return page
}

test('staff add a flat’s lock, test it, assign its owner and submit the installation photos', async () => {
  const page = await openDevices()
  await page.getByRole('button', { name: '添加设备' }).tap()

  const form = page.getByRole('region', { name: '添加设备' })
  await form.getByLabel('安装位置').selectOption('房间门')
  await form.getByLabel('楼栋').tap()
  await page.getByRole('button', { name: '南楼' }).tap()
  await form.getByLabel('房间').tap()
  await page.getByRole('button', { name: '添加房间' }).tap()
  await page.getByLabel('房间名称').fill('303')
  await page.getByRole('region', { name: '添加房间' }).getByRole('button', { name: '添加房间' }).tap()
  await page.getByRole('button', { name: '303', exact: true }).tap()
  await form.getByLabel('设备序列号').fill('1900000003')
  await form.getByRole('button', { name: '绑定设备' }).tap()

  const lock = page.getByRole('article').filter({ hasText: '南楼-303' }).last()
  await lock.getByRole('button', { name: '绑定业主' }).tap()
  const run = (name: string) => page.getByRole('button', { name }).tap()
  const passed = page.getByRole('img', { name: '已通过' })

  // The lock isn't near the phone yet.
  await run('开门测试')
  await page.getByText('设备不在附近').waitFor()
  expect(await passed.count()).toBe(0)
  await page.evaluate(() => void (simulatedDoors.near['1900000003'] = -50))
  await run('开门测试')
  await passed.waitFor()
  await run('同步门锁设备参数')
  await passed.nth(1).waitFor()
  await run('开卡测试')

  const binding = page.getByRole('region', { name: '绑定业主' })
  await binding.getByLabel('手机号').fill('13800000003')
  await binding.getByRole('button', { name: '查询' }).tap()
  await binding.getByText('李想').waitFor()
  await binding.getByLabel('手机号').fill('13800000009')
  await binding.getByText('李想').waitFor({ state: 'detached' })
  await binding.getByLabel('手机号').fill('13800000003')
  await binding.getByRole('button', { name: '查询' }).tap()
  await binding.getByRole('button', { name: '绑定业主' }).tap()

  const photos = page.getByRole('region', { name: '完成安装' })
  const photo = await page.screenshot({ type: 'jpeg' })
  const send = photos.getByRole('button', { name: '提交' })
  for (let at = 0; at < 5; at++) {
    expect(await send.isDisabled()).toBe(true)
    const chooser = page.waitForEvent('filechooser')
    await photos.getByRole('button', { name: '上传照片' }).first().tap()
    await (await chooser).setFiles({ name: 'lock.jpg', mimeType: 'image/jpeg', buffer: photo })
    await photos.getByRole('button', { name: '预览 1' }).nth(at).waitFor()
  }
  await send.tap()
  await page.getByRole('button', { name: '我的', exact: true }).waitFor()

  await openLink(page, '/device/pages/dev-manage/dev-manage')
  await lock.getByRole('button', { name: '更换设备' }).waitFor()
  expect(await lock.getByRole('button').allTextContents()).toEqual(['南楼-303', '更换设备'])
})
