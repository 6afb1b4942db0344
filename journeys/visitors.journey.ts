import { expect, test } from 'vitest'
import { encrypt } from '../server/encryption'
import { openLink, usePhones } from './phone'

const { openApp, openAppAs } = usePhones()

test('a resident invites a visitor and copies the pass for them', async () => {
  const page = await openAppAs('resident', '', { permissions: ['clipboard-read', 'clipboard-write'] })
  await page.getByLabel('关闭').tap()
  await page.getByText('访客授权').tap()

  const invite = page.getByRole('button', { name: '立即邀约' })
  await invite.tap()
  await page.getByText('请选择楼栋/门禁').waitFor()
  await page.getByText('请选择房屋地址/门禁').tap()
  await page.getByText('1栋/1801').tap()
  await page.getByLabel('姓名').fill('孙悦')
  await page.getByLabel('限制次数').selectOption('无限')
  const registrations: string[] = []
  page.on(
    'request',
    (request) => void (request.url().endsWith('/app/register') && registrations.push(request.url())),
  )
  await invite.dblclick()

  await page.getByRole('button', { name: '二维码' }).waitFor()
  await page.getByText('无限次').waitFor()
  const password = await page.locator('.door-pass strong').innerText()
  await page.getByRole('button', { name: '复制' }).tap()
  await page.getByText('复制成功').waitFor()
  const copied = await page.evaluate(() => navigator.clipboard.readText())
  expect(copied).toContain('[1栋/1801] 您的临时门禁通行码：\n')
  expect(copied).toContain(`密码：${password} \n可用次数: 无限 \n`)
  expect(registrations).toHaveLength(1)
})

test('a visitor requests a visit and gets the pass once the resident approves', async () => {
  const scene = encodeURIComponent(encrypt('201'))
  const visitor = await openApp(`/pages/appointment/appointment?scene=${scene}`)
  await visitor.getByRole('heading', { name: '枫林小区' }).waitFor()
  await visitor.getByLabel('姓名').fill('赵一 & 钱二')
  await visitor.getByLabel('手机号').fill('13700000021')
  await visitor.getByLabel('证件号').fill('440300199303030025')
  await visitor.getByLabel('被访人').fill('陈晓雨')
  // The app selects the room by itself, as the resident has only one here.
  await visitor.getByLabel('办理事项').tap()
  await visitor.getByText('1栋/1801').last().waitFor()
  await visitor.getByRole('button', { name: '确认预约' }).tap()
  await visitor.getByText('请先勾选同意后再登录').waitFor()
  await visitor.getByRole('checkbox', { name: '隐私政策' }).tap()
  await visitor.getByRole('button', { name: '确认预约' }).tap()
  await visitor.getByText('预约成功').waitFor()
  await visitor.getByRole('button', { name: '预约记录' }).tap()
  const request = visitor.getByRole('article').filter({ hasText: '赵一 & 钱二' })
  await request.getByText('待审核').waitFor()

  const resident = await openAppAs('resident')
  await resident.getByLabel('关闭').tap()
  await resident.getByText('访客授权').tap()
  await resident.getByText('预约审核').tap()
  await resident.getByRole('article').filter({ hasText: '赵一 & 钱二' }).tap()
  await resident.getByRole('button', { name: '驳回' }).tap()
  await resident.getByText('请输入驳回原因').last().waitFor()
  await resident.getByRole('button', { name: '通过' }).tap()
  await resident.getByRole('heading', { name: '审核成功' }).waitFor()

  await request.tap()
  await visitor.getByText('访问地址').waitFor()
  await visitor.goBack()
  await request.tap()
  await visitor.getByRole('button', { name: '二维码' }).waitFor()
})

test('the app remembers the community of a scanned QR code, even if its link is encoded twice', async () => {
  const code = encodeURIComponent(encodeURIComponent(encrypt('201')))
  const visitor = await openApp(`/pages/appointment/appointment?qrCodeId=7&aesCommunityId=${code}`)
  const community = visitor.getByRole('heading', { name: '枫林小区' })
  await community.waitFor()
  await openLink(visitor, '/pages/appointment/appointment')
  // Only this page has the button. While the app is still following the link, a reload would lose it.
  await visitor.getByRole('button', { name: '选择项目 枫林小区' }).waitFor()
  await visitor.reload()
  await community.waitFor()
})

test('a visitor chooses a community, and the app asks for it again after a reload', async () => {
  const visitor = await openApp('/pages/appointment/appointment')
  const city = visitor.getByText('深圳市').first()
  await city.tap()
  await visitor.getByText('枫林小区').tap()
  await visitor.getByRole('button', { name: '选择项目 枫林小区' }).waitFor()
  await visitor.reload()
  await city.waitFor()
})
