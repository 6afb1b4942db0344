import { expect, test } from 'vitest'
import { openLink, usePhones } from './phone'

const { openApp, openAppAs } = usePhones()
const codeOf = (virtualSn: string) => `/public-page/pages/open-door/open-door?scene=${virtualSn}`

test('a courier without an account opens a public door with its QR code', async () => {
  const page = await openApp(codeOf('8800000001'))
  await page.getByRole('button', { name: '快递' }).tap()
  await page.getByText('圆通速递').tap()
  await page.getByText('未通过验证，请确保手机号已注册圆通速递平台').waitFor()
  await page.getByText('顺丰速运').tap()
  await page.getByText('用户类型: 快递员(顺丰速运)').waitFor()
  await page.getByText('开门成功!').waitFor()
})

test('a page that fails to load offline opens on the next tap once the network is back', async () => {
  const page = await openApp(codeOf('8800000001'))
  const couriers = page.getByRole('button', { name: '快递' })
  await couriers.waitFor()
  await page.waitForLoadState('networkidle')
  await page.route('**/assets/*', (route) => route.abort())
  await couriers.tap()
  await page.getByText('网络已断开').waitFor()
  await page.unroute('**/assets/*')
  await couriers.tap()
  await page.getByText('顺丰速运').waitFor()
})

test.each([
  ['8800000003', '该门码尚未激活'],
  ['8800000004', '该门码已过期，请联系物业更换'],
  ['8800000005', '夜间不对快递开放，请联系门岗'],
  ['8800000006', '设备距离太远，请靠近设备后重试'],
])('the public door with the code %s stays shut: %s', async (virtualSn, reason) => {
  const page = await openApp(codeOf(virtualSn))
  const sentence = page.getByText(`开门失败:${reason}`)
  await sentence.or(page.getByText('临访')).tap()
  await sentence.waitFor()
  expect(await page.getByText('开门成功').count()).toBe(0)
})

test('an invited visitor opens the door with a phone number', async () => {
  const link = 'https://door.example/open?scene=jQ+nfuqYVASndoGL8JFcaQ=='
  const page = await openApp(`/visitorc-mode/pages/scan-code-open-door/index?q=${encodeURIComponent(link)}`)
  await page.getByPlaceholder('请输入手机号').fill('13700000002')
  await page.getByRole('button', { name: '确认并开门' }).tap()
  await page.getByText('开门失败:该手机号没有访客授权，请联系业主').waitFor()

  await page.getByRole('button', { name: '更改' }).tap()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByPlaceholder('请输入手机号').fill('13700000001')
  await page.getByRole('button', { name: '确认并开门' }).tap()
  await page.getByText('开门成功!').waitFor()
})

test('staff unbind a QR code from one door and bind it to another', async () => {
  const page = await openAppAs('staff', codeOf('8800000002'))
  await page.getByText('门禁设备: 1栋地下车库').waitFor()
  await page.getByRole('button', { name: '开门', exact: true }).tap()
  await page.getByText('开门成功!').waitFor()

  await page.getByRole('button', { name: '立即解绑' }).tap()
  await page.getByRole('button', { name: '解绑设备' }).tap()
  await page.getByText('开门失败:该门码尚未激活').waitFor()

  await page.getByRole('button', { name: '立即激活' }).tap()
  await page.getByPlaceholder('请输入').last().fill('1700000001')
  await page.getByRole('button', { name: '激活设备' }).tap()
  await page.getByText('门禁设备: 小区东门(1700000001)').waitFor()
  await page.getByText('开门成功!').waitFor()
})

test('no link opens a door without a tap, even after a reload or on the way back', async () => {
  const page = await openAppAs('resident')
  const openings: string[] = []
  page.on('request', (request) => void (/\/openDoor/.test(request.url()) && openings.push(request.url())))

  await openLink(page, codeOf('8800000001'))
  const door = page.getByText('门禁设备: 小区东门(1700000001)')
  await door.waitFor()
  expect(openings).toEqual([])
  await page.getByRole('button', { name: '开门', exact: true }).tap()
  await page.getByText('开门成功!').waitFor()
  expect(openings).toHaveLength(1)

  await page.reload()
  await page.waitForLoadState('networkidle')
  await page.goto('about:blank')
  await page.goBack()
  await page.waitForLoadState('networkidle')
  for (const link of [
    '/public-page/pages/open-door/click-open-door?userType=0101',
    '/pages/openDoor/openDoor?currentPage=one-key',
  ]) {
    await openLink(page, link)
    await page.waitForLoadState('networkidle')
  }
  await page.getByRole('button', { name: '一键开门' }).waitFor()
  expect(await page.getByText('开门成功').count()).toBe(0)
  expect(openings).toHaveLength(1)
})
