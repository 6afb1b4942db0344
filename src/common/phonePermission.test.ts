import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dialogs } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { premissionCheck } from './phonePermission'

vi.mock('@/platform/shell', () => ({ inShell: false, simulatesPhone: true, phoneSystem: 'android' }))

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  simulatedDoors.reset()
})

const given = 0
const refused = 1
const reading = () => document.querySelector('.phone-notice')?.textContent

test.each([
  { case: 'given before', answer: given, after: 50, told: false, result: 1, asksForSettings: false },
  { case: 'refused for good', answer: refused, after: 50, told: false, result: 1, asksForSettings: false },
  { case: 'given now', answer: given, after: 3000, told: true, result: { code: 0 }, asksForSettings: false },
  {
    case: 'refused now',
    answer: refused,
    after: 3000,
    told: true,
    result: { code: 1 },
    asksForSettings: true,
  },
])('handles a permission that was $case', async ({ answer, after, told, result, asksForSettings }) => {
  dialogs.length = 0
  simulatedDoors.delay = after
  simulatedDoors.reply('obtainAllpermission', answer)
  const checked = premissionCheck('record').catch((refusal: unknown) => refusal)
  await vi.advanceTimersByTimeAsync(after - 10)
  expect(reading()).toBe(told ? '麦克风权限说明便于您使用该功能进行视频对讲操作' : undefined)
  await vi.advanceTimersByTimeAsync(10)
  const settled = await checked
  if (typeof result === 'object') expect(settled).toMatchObject(result)
  else expect(settled).toBe(result)
  expect(reading()).toBeUndefined()
  expect(dialogs.length).toBe(asksForSettings ? 1 : 0)
})

test('the app asks for two permissions one after the other', async () => {
  const asked: unknown[] = []
  simulatedDoors.onCall = (_name, names) => void asked.push(names)
  simulatedDoors.delay = 1000
  const both = Promise.all([premissionCheck('camera'), premissionCheck('record')])
  await vi.advanceTimersByTimeAsync(900)
  expect(asked).toEqual([['android.permission.CAMERA']])
  await vi.advanceTimersByTimeAsync(1200)
  await both
  expect(asked).toHaveLength(2)
})
