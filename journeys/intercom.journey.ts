import { expect, test } from 'vitest'
import type { simulatedDoors as SimulatedDoors } from '../src/platform/simulatedDoors'
import { openLink, usePhones } from './phone'

const { openAppAs } = usePhones()
declare const simulatedDoors: typeof SimulatedDoors

test('a resident answers a door call and opens the door, and the same call never rings again', async () => {
  const page = await openAppAs('resident')
  await page.getByLabel('关闭').tap()

  // The app starts to listen for calls one second after the sign-in.
  await page.waitForFunction(() => simulatedDoors.pushListeners.size > 0)
  // A camera's picture may be full screen when a call comes. Some browsers refuse this to scripts or never answer.
  await page.evaluate(() =>
    Promise.race([
      document
        .querySelector('img')!
        .requestFullscreen?.()
        .catch(() => {}),
      new Promise((over) => setTimeout(over, 3000)),
    ]),
  )
  const setVisible = (state: 'hidden' | 'visible') =>
    page.evaluate((value) => {
      Object.defineProperty(document, 'visibilityState', { configurable: true, value })
      document.dispatchEvent(new Event('visibilitychange'))
    }, state)
  // The phone is in the user's pocket.
  await setVisible('hidden')
  const message = await page.evaluate(() => simulatedDoors.ring('1700000002'))
  const call = page.getByRole('region', { name: '设备呼叫' })
  await call.getByText('门禁机呼叫提醒').waitFor()
  await setVisible('visible')
  await call.getByRole('button', { name: '接听' }).tap()
  await call.getByRole('button', { name: '开门' }).tap()
  await page.getByText('开门成功').waitFor()
  await call.getByRole('button', { name: '挂断' }).tap()
  await call.waitFor({ state: 'detached' })

  await page.evaluate((same) => simulatedDoors.push(same), message)
  await call.getByText('通话已结束').waitFor()
  expect(await call.getByRole('button', { name: '接听' }).count()).toBe(0)
})

test('a question hidden by a door call reappears on its own page after the call', async () => {
  const page = await openAppAs('resident')
  await page.getByLabel('关闭').tap()
  await page.getByRole('button', { name: '我的', exact: true }).tap()
  await page.getByText('13800000001').tap()
  await page.getByText('退出').tap()
  const question = page.getByRole('dialog')
  await question.waitFor()

  await page.waitForFunction(() => simulatedDoors.pushListeners.size > 0)
  await page.evaluate(() => simulatedDoors.ring('1700000002'))
  await page.getByRole('button', { name: '接听' }).tap()
  await page.evaluate(() => simulatedDoors.push({ url: '/mine/pages/about/about' }))
  await page.getByRole('button', { name: '开门' }).tap()
  await page.getByText('开门成功').waitFor()
  await page.getByRole('button', { name: '挂断' }).tap()
  await page.getByRole('region', { name: '关于' }).waitFor()
  expect(await question.isVisible()).toBe(false)
  await page.goBack()
  await question.getByRole('button', { name: '取消' }).tap()
})

test('staff take on a video alarm and report how they handled it', async () => {
  const page = await openAppAs('staff')
  await page.getByLabel('关闭').tap()
  await openLink(page, '/video/pages/alarm/alarm')

  const alarm = page
    .getByRole('region', { name: '视频告警' })
    .getByRole('article')
    .filter({ hasText: '高空抛物' })
  await alarm.getByRole('button', { name: '我要处理' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await alarm.getByText('处理中').waitFor()
  await alarm.getByRole('button', { name: '去处理' }).tap()

  const report = page.getByRole('region', { name: '上报数据' })
  await report.getByPlaceholder('情况说明').fill('已联系7层住户')
  await report.getByRole('button', { name: '提交' }).tap()
  await page.getByText('图片不能为空').waitFor()
  const chooser = page.waitForEvent('filechooser')
  await report.getByRole('button', { name: '上传照片' }).tap()
  await page.getByText('从手机相册选择').tap()
  const photo = await page.screenshot({ type: 'jpeg' })
  await (await chooser).setFiles({ name: 'photo.jpg', mimeType: 'image/jpeg', buffer: photo })
  await report.getByRole('button', { name: '预览 1' }).waitFor()
  await report.getByRole('button', { name: '提交' }).tap()

  await page.getByRole('region', { name: '告警记录' }).getByText('高空抛物').tap()
  await page.getByRole('region', { name: '详情' }).getByText('已联系7层住户').waitFor()
})
