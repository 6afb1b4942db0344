import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import IssueCard from './IssueCard.vue'

test('a monthly card isn’t free after staff have tried another type with a package', async () => {
  startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(IssueCard)
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  const choose = (label: string, key: string) => page.get(`select[aria-label="${label}"]`).setValue(key)
  const fee = () => page.get<HTMLInputElement>('input[placeholder="填0不产生订单"]').element.value
  await choose('月卡类型', '1')
  await choose('办理时长', '2')
  expect(fee()).toBe('300')
  await choose('月卡类型', '2')
  const packages = page.get('select[aria-label="套餐"]').findAll('option')
  await choose('套餐', packages.map((one) => one.element.value).find(Boolean)!)
  expect(fee()).toBe('0')
  await choose('月卡类型', '1')
  expect(Number(fee())).toBeGreaterThan(0)
})
