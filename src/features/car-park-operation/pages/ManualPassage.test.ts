import { afterEach, expect, test, vi } from 'vitest'
import PlateField from '@/components/car-number/PlateField.vue'
import { feedback } from '@/navigation/dialogs'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ManualPassage from './ManualPassage.vue'

afterEach(() => void vi.useRealTimers())

async function open() {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(ManualPassage, { type: 1 })
  await vi.waitFor(() => expect(page.text()).toContain('东门入口'))
  return { server, page }
}

test('the entry time is when staff type the plate, not when they open the page', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 26, 8) })
  const { page } = await open()
  vi.setSystemTime(new Date(2026, 11, 26, 9, 30))
  page.getComponent(PlateField).vm.$emit('update:modelValue', '粤C88888')
  await vi.waitFor(() => expect(page.text()).toContain('2026-12-26 09:30:00'))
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
