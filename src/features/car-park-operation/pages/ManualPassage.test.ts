import { afterEach, expect, test, vi } from 'vitest'
import PlateField from '@/components/car-number/PlateField.vue'
import PhotoField from '@/components/PhotoField.vue'
import { feedback } from '@/navigation/dialogs'
import * as pictures from '@/platform/pictures'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { findCar } from '../../../../server/carPark'
import ManualPassage from './ManualPassage.vue'

afterEach(() => void vi.useRealTimers())

const signIn = () => startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
async function open() {
  const server = signIn()
  const page = await openAsPage(ManualPassage, { type: 1 })
  await vi.waitFor(() => expect(page.text()).toContain('东门入口'))
  return { server, page }
}

test('each car’s entry time is when staff type its plate, also if the server has refused the car before', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 26, 8) })
  const { server, page } = await open()
  async function typePlate(plate: string, hour: number) {
    vi.setSystemTime(new Date(2026, 11, 26, hour))
    page.getComponent(PlateField).vm.$emit('update:modelValue', plate)
    await vi.waitFor(() => expect(page.text()).toContain(`2026-12-26 ${hour}:00:00`))
  }
  await typePlate('粤C88888', 10)
  await page.findAll('select').at(-1)!.setValue('3001')
  server.refuse('/parkInfo/app/carInPark', '车辆已在场内')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('车辆已在场内'))
  await typePlate('粤C99999', 11)
})

test('a double tap records the car’s entry only once', async () => {
  const { server, page } = await open()
  page.getComponent(PlateField).vm.$emit('update:modelValue', '粤C88888')
  await page.findAll('select').at(-1)!.setValue('3001')
  const sent = () => server.asked.filter((path) => path === '/parkInfo/app/carInPark').length
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(sent()).toBe(1))
  await wait(200)
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('操作成功'))
  expect(sent()).toBe(1)
})

test('a car’s photo isn’t recorded for the next car', async () => {
  const readPicture = vi.spyOn(pictures, 'readPicture').mockResolvedValue(new Blob())
  const { page } = await open()
  await page.findAll('select').at(-1)!.setValue('3001')
  page.getComponent(PhotoField).vm.$emit('update:modelValue', [{ imagePath: 'blob:photo', imageBase64: '' }])
  for (const plate of ['粤C88888', '粤C99999']) {
    page.getComponent(PlateField).vm.$emit('update:modelValue', plate)
    await vi.waitFor(async () => {
      await page.get('form').trigger('submit')
      expect(findCar(plate)).toBeDefined()
    })
  }
  expect(readPicture).toHaveBeenCalledOnce()
})

test('staff can choose a lane without reopening the form after the lanes couldn’t be loaded', async () => {
  const answerAgain = signIn().refuse('/parkDevice/app/getByInOutType')
  const page = await openAsPage(ManualPassage, { type: 1 })
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('系统繁忙'))
  answerAgain()
  await vi.waitFor(async () => {
    await page.get('form').trigger('submit')
    expect(page.text()).toContain('东门入口')
  })
})
