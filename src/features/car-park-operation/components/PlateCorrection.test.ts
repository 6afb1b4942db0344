import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { carPark } from '../../../../server/carPark'
import CarsInside from '../pages/CarsInside.vue'

test('staff who only look at the plate keyboard don’t shorten the id that a car without a plate has', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  carPark.cars[0]!.carNo = 'sample-open-id-1001'
  const page = await openAsPage(CarsInside)
  const correct = () => page.findAll('button').find((one) => one.text() === '校正')
  await vi.waitFor(() => expect(correct()).toBeDefined())
  await correct()!.trigger('click')
  const form = document.querySelector('.form-dialog')!
  form.querySelector<HTMLElement>('.van-field')!.click()
  await vi.waitFor(() => expect(document.querySelector('.car-number-quit')).not.toBeNull())
  document.querySelector<HTMLElement>('.car-number-quit')!.click()
  form.dispatchEvent(new Event('submit'))
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('车牌号不能为空'))
  expect(server.asked).not.toContain('/parkInParkRecord/app/check')
})
