import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import ExtendParkCard from './ExtendParkCard.vue'

test('an expired card begins anew at midnight of the day that staff tap, not at its end', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const item = { id: '4102', cardType: 1, status: 2, endTime: '2026-06-10 23:59:59' }
  const page = await openAsPage(ExtendParkCard, { item })
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  await page.get('select[aria-label="办理时长"]').setValue('1')
  await page.findAll('[aria-label="续费时间模式"] input').at(-1)!.setValue()
  const start = () => page.get('.picker-button[aria-label^="开始时间"]')
  await start().trigger('click')
  const day = page.findAll('.picker-moment button').find((button) => button.text() === '20')
  await day!.trigger('click')
  await page.get('.picker-bar .main').trigger('click')
  expect(start().text()).toBe('2026-06-20 00:00:00')
})
