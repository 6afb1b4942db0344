import { expect, test } from 'vitest'
import { signIn } from './phone'
import { useShells, type System } from './shell'

const startApp = useShells()
const staff = { account: '13800000002', password: 'Hestrel.2' }

async function startAndSignIn(
  system: System,
  { account, password } = { account: '13800000001', password: 'Hestrel.1' },
  brand?: string,
) {
  const phone = await startApp(system, brand)
  const { page, calls } = phone
  if (system === 'android') {
    const agree = page.getByRole('button', { name: '同意', exact: true })
    await agree.waitFor()
    expect(calls.filter((name) => !/^(SecureStorage|Preferences)/.test(name))).toEqual([])
    await agree.tap()
  }
  await signIn(page, account, password)
  await page.getByLabel('关闭').tap()
  return phone
}

test.each([
  ['ios', 'Apple', 'Varnock-VPhone-Plugin.addPushListener'],
  ['android', 'Phones', 'Varnock-Push-Plugin.addPushListener'],
  ['android', 'OPPO', 'PushClient.message'],
] as const)(
  '%s, %s: after a restart, the user is signed in, stored data is encrypted and calls ring',
  async (system, brand, event) => {
    const { page, files, restart, tell } = await startAndSignIn(system, undefined, brand)
    await restart()
    await page.getByText('访客授权').waitFor()
    const readable = [...files.values(), await page.evaluate(() => JSON.stringify(localStorage))]
    expect(readable.join()).not.toContain('13800000001')

    // The sample settings name no module for the real-time service, so the app loads it from its own address.
    const service = `export default async ({ userSig }, { streamAdded }) => {
    if (userSig) streamAdded('door', new MediaStream())
    return { send() {}, leave() {} }
  }`
    await page.route(page.url(), (route) =>
      route.request().resourceType() === 'script'
        ? route.fulfill({ contentType: 'text/javascript', body: service })
        : route.continue(),
    )
    const call = { roomID: '7', createTime: String(Date.now()), devSn: '1700000002', template: '1v1' }
    const data = { url: encodeURIComponent(`sub-package/pages/room/room?${new URLSearchParams(call)}`) }
    await tell(event, data)
    await page.getByRole('button', { name: '接听' }).tap()
    await page.getByRole('button', { name: '开门' }).tap()
    await page.getByText('开门成功').waitFor()
  },
)

test.each([
  ['android', '1栋大堂'],
  ['ios', '2栋大堂'],
] as const)(
  '%s: a resident opens a door over Bluetooth, and the app uploads the door’s record of it',
  async (system, door) => {
    const { page, calls, tell } = await startAndSignIn(system)
    await page.getByRole('button', { name: '开门', exact: true }).tap()
    await page.getByText('蓝牙开门').tap()
    await page.getByRole('button', { name: door }).tap()
    await page.getByRole('region', { name: '蓝牙开门' }).getByText('开门成功').waitFor()

    await expect.poll(() => calls.join()).toContain('/accEventlog/app/add')
    await tell('App.appUrlOpen', {
      url: 'https://hestrel.example/#/mine/pages/opening-record/opening-record',
    })
    await page.getByRole('article').filter({ hasText: door }).getByText('2099-01-02 03:04:05').waitFor()
  },
)

test('on an iPhone, the user can retry a payment after cancelling it in the chat app', async () => {
  const { page, tell } = await startAndSignIn('ios', staff)
  await tell('App.appUrlOpen', {
    url: 'https://hestrel.example/#/sub-package/pages/convenient-charging/recharge',
  })
  const pay = page.getByRole('button', { name: '确认支付' })
  await pay.tap()
  await page.getByText('取消支付').waitFor()
  await pay.tap()
  await page.getByText('支付成功').waitFor()
})

test('a link starts the app at its page, and the back key leads home and then out of the app', async () => {
  const { page, calls, restart, tell } = await startAndSignIn('android')
  await restart('https://hestrel.example/#/mine/pages/about/about')
  const about = page.getByRole('region', { name: '关于' })
  await about.waitFor()
  await tell('App.backButton')
  await page.getByText('访客授权').waitFor()
  expect(await about.count()).toBe(0)
  // Phones reload the page if they have needed its memory for other apps.
  await page.clock.setSystemTime(Date.now() + 3600_000)
  await page.reload()
  await page.getByText('访客授权').waitFor()
  await tell('App.backButton')
  await page.getByText('再次返回退出应用').waitFor()
  await tell('App.backButton')
  await expect.poll(() => calls).toContain('App.minimizeApp')
})

test('on an iPhone, the nearest door opens at launch only if the user, not a link, starts the app', async () => {
  const { page, calls, restart } = await startAndSignIn('ios')
  await page.getByRole('button', { name: '开门', exact: true }).tap()
  await page.getByRole('switch', { name: '快捷开门' }).tap()
  await page.getByText('设置成功').waitFor()
  const searches = () => calls.filter((name) => name.endsWith('.blueToothScanDevice')).length
  // On a phone, this storage ends with the app.
  const forget = () => page.evaluate(() => sessionStorage.clear())
  await forget()
  await restart('https://hestrel.example/')
  await page.getByText('访客授权').waitFor()
  await page.waitForTimeout(2000)
  expect(searches()).toBe(0)
  await forget()
  await restart()
  await expect.poll(searches).toBe(1)
})

test('the app uploads the readable pictures of a selection and skips the unreadable one', async () => {
  const { page, pickedPictures, tell } = await startAndSignIn('ios', staff)
  await tell('App.appUrlOpen', {
    url: 'https://hestrel.example/#/sub-package/pages/select-community/select-communityChg',
  })
  await page.getByRole('button', { name: /^枫林小区.*市$/ }).tap()
  await page.getByRole('button', { name: '充电区信息' }).tap()
  const pictures = page.getByRole('button', { name: /^预览/ })
  await expect.poll(() => pictures.count()).toBe(2)

  const picture = await page.screenshot({ type: 'jpeg' })
  pickedPictures.set('1.jpg', picture).set('2.jpg', undefined).set('3.jpg', picture)
  await page.getByRole('button', { name: '上传照片' }).tap()
  await page.getByText('从手机相册选择').tap()
  await expect.poll(() => pictures.count()).toBe(4)
  await page.getByRole('button', { name: '提交' }).tap()
  await page.getByText('操作成功').waitFor()
  await expect.poll(() => page.locator('img[src*="/uploads/"]').count()).toBe(2)
})
