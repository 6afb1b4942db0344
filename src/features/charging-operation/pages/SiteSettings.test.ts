import { beforeEach, expect, test, vi } from 'vitest'
import type { ChosenPicture } from '@/common/images'
import PhotoField from '@/components/PhotoField.vue'
import { refreshCurrentPage, currentPage } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { wait } from '@/platform/wait'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { findStation, sites } from '../../../../server/chargingSites'
import SiteSettings from './SiteSettings.vue'

vi.mock('@/platform/pictures', async (original) => ({
  ...(await original<object>()),
  readPicture: async () => new Blob(['picture'], { type: 'image/jpeg' }),
}))
let takePhoto: (photos: ChosenPicture[]) => void
vi.mock('@/common/images', async (original) => ({
  ...(await original<object>()),
  $chooseImages: () => new Promise((resolve) => (takePhoto = resolve)),
}))

let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer('1002')
  const [home, site] = server.state.communities
  // The current community isn't the site's.
  $editUserInfo({ currentCommunity: home, chargingSite: site })
  feedback.toast = null
})

const sent = () => server.asked.filter((path) => path === '/chgInfo/app/updateById').length

async function openTab(name: string) {
  const page = await openAsPage(SiteSettings)
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  const tab = page.findAll('[role=tab]').find((one) => one.text() === name)!
  await tab.trigger('click')
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  return page
}

test.each([
  ['共享信息', () => findStation('202')],
  ['汽车费率', () => sites.carTariffs[1]],
  ['单车费率', () => sites.bikeTariffs[1]],
])('saving the tab %s without edits changes no values', async (tab, record) => {
  sites.chargers.push({ ...sites.chargers[0]!, communityId: '202' })
  const fees = { offPeakServeFee: '0.3', peakServeFee: 0, shoulderElecFee: '0.6834', peakElecFee: '' }
  Object.assign(sites.carTariffs[1]!, fees)
  sites.bikeTariffs[1]!.type = 3
  const asTexts = () => JSON.stringify(record()).replaceAll('"', '')
  const before = asTexts()
  const page = await openTab(tab)
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toMatch(/成功/))
  expect(asTexts()).toBe(before)
})

test.each([
  ['sharpElecFee', 'input[inputmode=decimal]'],
  ['sharpServeFee', '[role=spinbutton]'],
] as const)(
  'a %s typed with a decimal comma, such as "0,8", is accepted and saved as 0.8',
  async (fee, field) => {
    const page = await openTab('汽车费率')
    await page.get(field).setValue('0,8')
    await page.get('form').trigger('submit')
    await vi.waitFor(() => expect(feedback.toast?.title).toMatch(/成功/))
    expect(Number(sites.carTariffs[1]![fee])).toBe(0.8)
  },
)

test('a service fee of 0 that is deleted and typed again is saved as 0', async () => {
  sites.carTariffs[1]!.peakServeFee = '0'
  const page = await openTab('汽车费率')
  const field = page.findAll('[role=spinbutton]')[2]!
  await field.setValue('')
  await field.setValue('0')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toMatch(/成功/))
  expect(sites.carTariffs[1]!.peakServeFee).toBe('0')
})

test('a service fee below the minimum is not saved, but stays as typed', async () => {
  const page = await openTab('汽车费率')
  const before = { ...sites.carTariffs[1]! }
  const field = page.get<HTMLInputElement>('[role=spinbutton]')
  await field.setValue('0.3')
  await field.trigger('blur')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('尖段服务费最低0.5元'))
  expect(field.element.value).toBe('0.3')
  expect(sites.carTariffs[1]).toEqual(before)
})

test('after a partly failed upload, saving again sends only the pictures that failed', async () => {
  const page = await openTab('共享信息')
  const picture = (name: string) => ({ imagePath: `https://phone/${name}`, imageBase64: name })
  const photos = () => page.getComponent(PhotoField)
  photos().vm.$emit('update:modelValue', [picture('a'), picture('b')])
  // Colleagues have added pictures in the meantime, and the server accepts at most six.
  findStation('202')!.sceneImgs = '/1.jpg,/2.jpg,/3.jpg,/4.jpg,/5.jpg'
  const save = () => page.get('form').trigger('submit')

  await save()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('第2张图:最多上传6张图片'))
  expect(sent()).toBe(3)
  await vi.waitFor(() => expect(photos().props('modelValue')).toHaveLength(7))
  photos().vm.$emit('update:modelValue', photos().props('modelValue').slice(1))
  await save()
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('操作成功'))
  expect(sent()).toBe(5)
  expect(findStation('202')!.sceneImgs.split(',')).toHaveLength(6)
  expect(findStation('202')!.sceneImgs).not.toContain('/1.jpg')
})

test('a photo is added even if a colleague changes the station while the user takes it', async () => {
  const page = await openTab('共享信息')
  const photos = () => page.getComponent(PhotoField)
  const before = photos().props('modelValue').length
  await page.get('[aria-label="上传照片"]').trigger('click')
  findStation('202')!.phone += '1'
  // The user returns from the camera.
  await Promise.all([...currentPage()!.listeners.show].map((show) => show(true)))
  takePhoto([{ imagePath: '/a', imageBase64: 'a' }])
  await vi.waitFor(() => expect(photos().props('modelValue')).toHaveLength(before + 1))
})

test('pictures still waiting when the user signs out are not sent in the next user’s name', async () => {
  const page = await openTab('共享信息')
  const pictures = ['a', 'b'].map((name) => ({ imagePath: `/${name}`, imageBase64: name }))
  page.getComponent(PhotoField).vm.$emit('update:modelValue', pictures)
  await page.get('form').trigger('submit')
  // The form's texts are sent before the first picture.
  await vi.waitFor(() => expect(sent()).toBe(2))
  $editUserInfo('accessToken', 'next')
  await wait(700)
  expect(sent()).toBe(2)
})

test('a tab that reloads during a save shows the saved values afterwards', async () => {
  const page = await openTab('汽车费率')
  const name = () => page.get<HTMLInputElement>('form input')
  const before = name().element.value
  const answer = server.hold('updateById')
  await name().setValue('夜间电价')
  await page.get('form').trigger('submit')
  await page.get('[role=tab][aria-selected=true]').trigger('click')
  await vi.waitFor(() => expect(name().element.value).toBe(before))
  answer()
  await vi.waitFor(() => expect(name().element.value).toBe('夜间电价'))
})

test('saving keeps a colleague’s changes to fields that the user hasn’t edited', async () => {
  findStation('202')!.phone = '020 0000 0012'
  const page = await openTab('共享信息')
  const remark = page.findAll('input').find(({ element }) => element.value === findStation('202')!.remark)!
  await remark.setValue('东门进')
  findStation('202')!.phone = '13911112222'
  refreshCurrentPage()
  await vi.waitFor(() =>
    expect(page.findAll('input').map(({ element }) => element.value)).toContain('13911112222'),
  )
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('操作成功'))
  expect(findStation('202')).toMatchObject({ phone: '13911112222', remark: '东门进' })
})

test('saving a price keeps another one that a colleague has changed in the meantime', async () => {
  const tariff = sites.carTariffs[1]!
  Object.assign(tariff, { sharpElecFee: '1.2', peakElecFee: '1.1' })
  const page = await openTab('汽车费率')
  const fees = () =>
    page.findAll<HTMLInputElement>('input[inputmode=decimal]').map(({ element }) => element.value)
  await page.get('input[inputmode=decimal]').setValue('1.3')
  tariff.peakElecFee = '0.7'
  refreshCurrentPage()
  await vi.waitFor(() => expect(fees()).toContain('0.7'))
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toMatch(/成功/))
  expect(tariff).toMatchObject({ sharpElecFee: '1.3', peakElecFee: '0.7' })
})

test('a site without chargers for e-bikes has no tab for their prices', async () => {
  const page = await openAsPage(SiteSettings)
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  await vi.waitFor(() =>
    expect(page.findAll('[role=tab]').map((tab) => tab.text())).toEqual(['共享信息', '汽车费率']),
  )
})
