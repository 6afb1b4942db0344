import { flushPromises, mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import CarNumber from './CarNumber.vue'

const readClipboard = vi.hoisted(() => vi.fn<() => Promise<string>>())
vi.mock('@/platform/clipboard', () => ({ readClipboard }))

beforeEach(() => {
  vi.useFakeTimers()
  feedback.toast = null
})
afterEach(() => void vi.useRealTimers())

function show(modelValue = '') {
  const input = mount(CarNumber, { props: { modelValue } })
  const cells = () => input.findAll('.car-number-cells button')
  return {
    input,
    plate: () => input.emitted('update:modelValue')?.at(-1)?.[0] ?? modelValue,
    active: () => cells().findIndex((cell) => cell.attributes('aria-current') === 'true'),
    tap: (cell: number) => cells()[cell]!.trigger('click'),
    async press(keys: string) {
      for (const key of keys)
        await (
          key === '<'
            ? input.get('.delete')
            : input.findAll('.key-board-row button').find((one) => one.text() === key)!
        ).trigger('click')
    },
  }
}

test.each([
  ['粤B12345', '', '粤B12345', 7],
  ['粤B12345678', '', '粤B123456', 7],
  ['粤B123456', '7', '粤B123457', 7],
  ['', '粤B1<', '粤B', 2],
  ['', '粤B1<<', '粤', 1],
  ['粤A12B35', '<4', '粤A12B34', 7],
  ['', '粤<<<', '', 0],
])('the plate "%s" and the keys "%s" give "%s", with cell %i active', async (value, keys, plate, active) => {
  const car = show(value)
  await flushPromises()
  await car.press(keys)
  expect([car.plate(), car.active()]).toEqual([plate, active])
})

test.each([
  [2, 'D129<345', '粤BD12345'],
  [2, '12345', '粤B12345'],
  [3, '<<12345', '粤B12345'],
  [6, '7', '粤BD66676'],
  [2, '<F', '粤BF66666'],
])('over the plate 粤BD66666, from cell %i on, the keys "%s" give "%s"', async (cell, keys, plate) => {
  const car = show('粤BD66666')
  await car.tap(cell)
  await car.press(keys)
  expect(car.plate()).toBe(plate)
})

test('each key counts once, even if the user presses two at the same time', async () => {
  const car = show('粤')
  await flushPromises()
  const key = (text: string) => car.input.findAll('.key-board-row button').find((one) => one.text() === text)!
  for (const text of 'B1') await key(text).trigger('pointerup')
  await key('2').trigger('pointerup')
  await key('2').trigger('click')
  expect(car.plate()).toBe('粤B12')
})

test('Enter confirms a plate typed on a real keyboard', async () => {
  const car = show('粤')
  document.body.append(car.input.element)
  const key = car.input.get<HTMLElement>('.key-board-row button')
  key.element.focus()
  await key.trigger('keydown', { key: 'b' })
  expect([car.plate(), document.activeElement?.textContent]).toEqual(['粤B', '确定'])
})

test('shows the plate that the page sets, and reports a plate without gaps', async () => {
  const car = show('粤B12345')
  await car.input.setProps({ modelValue: '京A1' })
  expect(car.active()).toBe(3)
  await car.tap(5)
  await car.press('9')
  await car.input.get('.van-button').trigger('click')
  expect(car.input.emitted('fatherMethod')).toEqual([['京A19']])
})

test.each<[string, () => Promise<string>, string, string | undefined]>([
  ['a plate', async () => ' 粤b·123-45 ', '粤B12345', undefined],
  ['a text that is too long', async () => 'abcdefghijkl', 'ABCDEFGH', undefined],
  ['a text without a plate', async () => '--', '京A1', '剪贴板无有效车牌'],
  ['an unreadable clipboard', () => Promise.reject(new Error('refused')), '京A1', '读取剪贴板失败'],
])('a double tap pastes from the clipboard: %s', async (_, clipboard, plate, toast) => {
  readClipboard.mockReset().mockImplementation(clipboard)
  const car = show('京A1')
  await car.tap(1)
  vi.advanceTimersByTime(300)
  await car.tap(2)
  expect(readClipboard).not.toHaveBeenCalled()
  vi.advanceTimersByTime(299)
  await car.tap(3)
  await flushPromises()
  expect([car.plate(), feedback.toast?.title]).toEqual([plate, toast])
})

test('a long press pastes only when the finger lifts, as Safari requires', async () => {
  readClipboard.mockReset().mockResolvedValue('粤B12345')
  const car = show()
  await car.input.get('.car-number-cells button').trigger('pointerdown')
  vi.advanceTimersByTime(700)
  expect(readClipboard).not.toHaveBeenCalled()
  await car.tap(0)
  await flushPromises()
  expect(car.plate()).toBe('粤B12345')
})

test('on Android, a long press pastes while the finger is still down', async () => {
  readClipboard.mockReset().mockResolvedValue('粤B12345')
  const car = show()
  await car.input.get('.car-number-cells button').trigger('contextmenu')
  await flushPromises()
  expect(car.plate()).toBe('粤B12345')
})
