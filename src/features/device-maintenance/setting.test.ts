import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import { closePages, registerPages } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ApnSettings from './pages/ApnSettings.vue'
import DeviceMenu from './pages/DeviceMenu.vue'
import { pages } from './routes'

await setLocale('zh-CN')
registerPages(pages)
const { default: RelayMode } = await pages['/device/pages/dev-manage/normally-open-closed-mode']!()
const { default: CardType } = await pages['/device/pages/dev-manage/card-type-verify-type']!()

const devObj = JSON.stringify({ deviceId: '701', devSn: '1700000001' })
let server: ReturnType<typeof startServer>

beforeEach(() => {
  simulatedDoors.reset()
  simulatedDoors.delay = 0
  feedback.toast = null
  server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
})

test.each([
  ['is saved on the server when the device accepts it', 0, '操作成功', 1],
  ['is not saved on the server when the device refuses it', 5, '操作失败', 0],
  ['is not saved on the server when the device answers too late', 48, '连接超时', 0],
  ['is not saved on the server when the device doesn’t support it', 12, '功能不支持', 0],
  ['is not saved on the server when the app doesn’t support it', 'missing', '功能不支持', 0],
  ['is not saved on the server when the device is out of reach', 'far', '操作失败', 0],
])('a setting %s', async (_, end, text, times) => {
  const method = 'setNormallyOpenclosedmode'
  const app = await openAsPage(RelayMode, { devObj })
  await flushPromises()
  if (end === 'missing') simulatedDoors.missing.add(method)
  else if (end === 'far') simulatedDoors.near = {}
  else simulatedDoors.reply(method, end as number)
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback).toMatchObject({ toast: { title: text }, loading: null }))
  await flushPromises()
  expect(server.asked.filter((path) => path === '/devDevice/app/uploadConfigureParam')).toHaveLength(times)
})

test.each([
  ['relay mode', RelayMode, 'getNormallyOpenclosedmode', '操作成功'],
  ['access point', ApnSettings, 'getAPNSetting', '配置成功'],
])('the page sends the %s only after it has read the device’s current one', async (_, page, read, text) => {
  simulatedDoors.delay = 400
  const calls: string[] = []
  simulatedDoors.onCall = (method) => calls.push(method)
  const app = await openAsPage(page, { devObj })
  await vi.waitFor(() => expect(calls).toHaveLength(1), { interval: 5 })
  await app.find('input').setValue('cmiot')
  await app.find('form').trigger('submit')
  await flushPromises()
  expect(calls).toEqual([read])
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(text), 5000)
})

const [cardsA, cardsAB, withSectorKey] = [1, 3, 3]

test.each([
  ['an answer', 'another option', cardsA, cardsAB],
  ['a copy', 'another option', cardsA, cardsAB],
  ['a copy', 'the highlighted option', cardsAB, cardsA],
])(
  'without %s from the server, a device gets %s that the user taps, and keeps what they haven’t changed',
  async (lack, _, before, tapped) => {
    simulatedDoors.delay = 400
    if (lack === 'a copy') server.answer('/devDevice/app/getById', { code: 0, data: {} })
    else server.offline = true
    const stored = { card_type: before, verification_method: withSectorKey }
    simulatedDoors.reply('getCardTypeVerifyType', { errorCode: 0, data: stored })
    const app = await openAsPage(CardType, { devObj })
    await vi.waitFor(() => app.findAll('input[type=radio]')[tapped - 1]!.trigger('click'))
    await app.find('form').trigger('submit')
    const changed = { card_type: tapped, verification_method: withSectorKey }
    const device = () => simulatedDoors.devices.get('1700000001')
    await vi.waitFor(() => expect(device()?.cardType).toEqual(changed), 5000)
  },
)

test('a device gets the values that the user saw, even if it reports others afterwards', async () => {
  simulatedDoors.delay = 400
  const stored = { card_type: 3, verification_method: 3 }
  simulatedDoors.reply('getCardTypeVerifyType', { errorCode: 0, data: stored })
  const app = await openAsPage(CardType, { devObj })
  await vi.waitFor(() => expect(app.text()).toContain('服务器配置数据卡类型A卡'))
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('操作成功'), 5000)
  expect(simulatedDoors.devices.get('1700000001')?.cardType).toEqual({ card_type: 1, verification_method: 1 })
})

test('a form shows what the device reports, even if the user has tapped another button first', async () => {
  simulatedDoors.delay = 400
  const reported = { card_type: cardsAB, verification_method: withSectorKey }
  simulatedDoors.reply('getCardTypeVerifyType', { errorCode: 0, data: reported })
  const app = await openAsPage(CardType, { devObj })
  await vi.waitFor(() => expect(app.text()).toContain('服务器配置数据卡类型A卡'))
  await app
    .findAll('button')
    .find((button) => button.text() === '开启防复制')!
    .trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('操作成功'), 5000)
  const highlighted = app.findAll('input:checked + span')
  expect(highlighted.map((option) => option.text())).toEqual(['AB卡', '卡号加扇区密钥'])
})

test('if the server can’t be reached, the user reads that the device has accepted', async () => {
  server.lose('/devDevice/')
  const app = await openAsPage(RelayMode, { devObj })
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('配置成功,上传服务器失败'))
})

test('a reopened form shows the value that the device has accepted', async () => {
  const app = await openAsPage(DeviceMenu, { dev: devObj })
  async function openForm() {
    const entry = app.findAll('.van-cell').find((cell) => cell.text() === '配置设备开锁时长')
    await entry!.trigger('click')
    await vi.waitFor(() => expect(app.find('form').exists()).toBe(true))
    return app.find<HTMLInputElement>('form input[inputmode=numeric], form input[type=tel]')
  }
  await (await openForm()).setValue('12')
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('配置蓝牙开锁时长成功'))
  closePages()
  await vi.waitFor(() => expect(app.find('form').exists()).toBe(false))
  expect((await openForm()).element.value).toBe('12')
})
