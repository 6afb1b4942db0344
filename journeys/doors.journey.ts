import { expect, test } from 'vitest'
import { usePhones } from './phone'

const { openAppAs } = usePhones()

test('a resident opens the nearest door with one tap, and another door remotely', async () => {
  const page = await openAppAs('resident')
  await page.getByLabel('关闭').tap()

  await page.getByRole('button', { name: '一键开门' }).tap()
  const nearest = page.getByRole('region', { name: '快捷开门' })
  await nearest.getByText('开门成功小区东门').waitFor()
  await nearest.getByRole('main').getByRole('button').tap()

  await page.getByRole('button', { name: '开门', exact: true }).tap()
  await page.getByRole('button', { name: '1栋大堂' }).tap()
  await page.getByRole('region', { name: '远程开门' }).getByText('开门成功1栋大堂').waitFor()
})

test('a resident opens a door over Bluetooth if the server can’t reach it', async () => {
  const page = await openAppAs('resident')
  await page.getByLabel('关闭').tap()
  await page.getByRole('button', { name: '开门', exact: true }).tap()

  await page.getByRole('button', { name: '2栋大堂' }).tap()
  await page.getByText('设备不在线，是否需要进行蓝牙开门').waitFor()
  expect(await page.getByText('开门成功').count()).toBe(0)
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('region', { name: '蓝牙开门' }).getByText('开门成功').waitFor()
})
