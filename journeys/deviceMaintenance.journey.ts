import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { simulatedDoors } from '../src/platform/simulatedDoors'
import { signIn, usePhones } from './phone'

declare global {
  interface Window {
    simulatedDoors: typeof simulatedDoors
    written: string[]
  }
}

const { openApp } = usePhones()

async function openDevice(page: Page) {
  await signIn(page, '13800000002', 'Hestrel.2')
  await page.getByLabel('关闭').tap()
  await page.getByText('切换身份').tap()
  await page.getByText('设备管理').tap()
  await page.getByRole('button', { name: '小区东门' }).tap()
}

test('a firmware upgrade continues after a lost connection, and the page shows the new version', async () => {
  const page = await openApp()
  await openDevice(page)
  await page.getByText('升级蓝牙固件').tap()
  await page.getByText('2.6.1', { exact: true }).waitFor()

  await page.evaluate(() =>
    window.simulatedDoors.reply('upgradeDevice', { errorCode: 2, data: { progress: 40 } }, -2),
  )
  await page.getByRole('button', { name: '升级' }).tap()
  await page.getByText('是否将设备升级到【V2.7.0】版本?').waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('正在尝试重新升级...').waitFor()
  await page.getByText('设备蓝牙固件升级成功').waitFor({ timeout: 20000 })
  await page.getByText('2.7.0', { exact: true }).waitFor()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('button', { name: '添加设备' }).waitFor()
})

test('after a lost connection, the next sync writes only the cards that the device still lacks', async () => {
  const page = await openApp()
  await openDevice(page)
  await page.getByText('卡管理').tap()

  // The installer walks away while the app writes the second batch.
  await page.evaluate(() => {
    const { simulatedDoors: doors } = window
    window.written = []
    doors.onCall = (method, _, cards) => {
      if (method !== 'writeCard') return
      window.written.push((cards as string[])[0]!)
      if (window.written.length === 2) delete doors.near['1700000001']
    }
  })
  const sync = page.getByText('同步服务器卡数据')
  await sync.tap()
  await page.getByText(/写卡失败/).waitFor({ timeout: 20000 })

  await page.evaluate(() => void (window.simulatedDoors.near['1700000001'] = -50))
  await sync.tap()
  await page.getByText('同步服务器卡数据成功').waitFor({ timeout: 20000 })
  expect(await page.evaluate(() => window.written)).toEqual([
    '0031000001',
    '0031000051',
    '0031000051',
    '0031000101',
  ])
  await page.getByText('读取设备卡列表').tap()
  await page.getByText('121', { exact: true }).waitFor()
})
