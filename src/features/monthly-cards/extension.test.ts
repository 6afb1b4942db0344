import { h } from 'vue'
import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import CardTerm from './components/CardTerm.vue'
import { mayChooseMode, newExtension, extensionChecks } from './extension'

const [valid, expired] = [1, 2]
const endTime = '2024-05-31 23:59:59'

test.each([
  [undefined, expired, '0', true],
  ['', expired, '0', true],
  [0, valid, '0', false],
  [1, expired, '1', false],
  [1, valid, '1', false],
  [2, expired, '0', false],
])(
  'with onlineCardDelayTimeMode %j, extending a card with status %i starts in mode %s (selectable: %s)',
  (onlineCardDelayTimeMode, status, mode, mayChoose) => {
    const functions = { onlineCardDelayTimeMode }
    expect([newExtension(functions).mode, mayChooseMode({ id: '', status }, functions)]).toEqual([
      mode,
      mayChoose,
    ])
  },
)

test.each([
  [expired, { months: '', mode: '0', start: '' }, '请选择时长'],
  [expired, { months: '3', mode: '0', start: '' }, undefined],
  [expired, { months: '3', mode: '1', start: '' }, '请选择月卡指定开始时间'],
  [valid, { months: '3', mode: '1', start: '' }, undefined],
  [valid, { months: '3', mode: '1', start: '2024-05-31 23:59:58' }, '必须大于原月卡时间'],
  [expired, { months: '3', mode: '1', start: endTime }, undefined],
])('for a card with status %i, the term %j gives the message: %s', (status, term, message) => {
  const failed = extensionChecks({ id: '', status, endTime }, term).find(([holds]) => !holds)
  expect(failed?.[1]).toBe(message)
})

test.each([
  ['a card that ends in the afternoon', '2098-06-10 14:23:05', ''],
  ['an expired card, for which the present time is set', '2024-05-31 23:59:59', '2098-06-10 16:40:07'],
])('the extension of %s starts at midnight of the day that the driver taps', async (_, endTime, start) => {
  const change = vi.fn()
  const page = await openAsPage(() =>
    h(CardTerm, {
      card: { id: '', endTime },
      functions: {},
      modelValue: { months: '3', mode: '1', start },
      'onUpdate:modelValue': change,
    }),
  )
  await page.findAll('.picker-button').at(-1)!.trigger('click')
  const day = page.findAll('.picker-moment button').find((button) => button.text() === '20')
  await day!.trigger('click')
  await page.get('.picker-bar .main').trigger('click')
  expect(change).toHaveBeenLastCalledWith(expect.objectContaining({ start: '2098-06-20 00:00:00' }))
})
