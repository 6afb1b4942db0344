import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { comingDays, spanToBook } from '../slots'
import SlotPicker from './SlotPicker.vue'

const morning = {
  startTime: '2030-03-05 09:00:00',
  endTime: '2030-03-05 12:00:00',
  type: 'ABLE',
  title: '上午',
}
const wholeDay = { ...morning, endTime: '2030-03-05 17:00:00', title: '全天' }
const nextDay = { ...morning, startTime: '2030-03-06 09:00:00', endTime: '2030-03-06 12:00:00' }

test('the user books the tapped one of two periods that start together, even after viewing another day', async () => {
  const props = { periods: [morning, wholeDay, nextDay], bookedTimes: [] }
  const picker = mount(SlotPicker, { props })
  await picker.findAll('.slots button')[1]!.trigger('click')
  for (const day of [1, 0]) await picker.findAll('.day-strip button')[day]!.trigger('click')
  await picker.find('footer button').trigger('click')
  const chosen = { startTime: wholeDay.startTime, endTime: wholeDay.endTime }
  expect(picker.emitted('choose')).toEqual([[chosen]])

  const again = mount(SlotPicker, { props: { ...props, chosen } })
  expect(again.find('.slots [aria-pressed=true]').text()).toContain('全天')
})

test('the picker marks the tapped one of two untitled periods that start together', async () => {
  const periods = [morning, wholeDay].map((one) => ({ ...one, title: '' }))
  const picker = mount(SlotPicker, { props: { periods, bookedTimes: [] } })
  await picker.findAll('.slots button')[1]!.trigger('click')
  expect(picker.find('.slots [aria-pressed=true]').text()).toContain('09:00-17:00')
})

test.each([
  ['1.5', '01:45'],
  // The "１" is full-width.
  ['１00', ' 04:45'],
])('typing "%s" hours, and 45 behind the preset 30 minutes, ends the booking at %s', async (typed, shown) => {
  const picker = mount(SlotPicker, { props: { bookedTimes: [] } })
  await picker.findAll('.day-strip button')[1]!.trigger('click')
  await picker.findAll('.choices button')[4]!.trigger('click')
  const [hours, minutes] = picker.findAll('input')
  await hours!.setValue('')
  for (const key of typed) await hours!.setValue(hours!.element.value + key)
  for (const key of '45') await minutes!.setValue(minutes!.element.value + key)
  expect(picker.get('footer').text()).toContain(shown)
})

test('the start stays the same if the price for another duration doesn’t arrive', async () => {
  const chosen = spanToBook(comingDays()[1]!, { begin: '18:00', isBookable: true }, 120)
  const picker = mount(SlotPicker, { props: { bookedTimes: [], chosen } })
  await picker.findAll('.choices button')[2]!.trigger('click')
  await picker.get('footer button').trigger('click')
  await picker.setProps({ chosen: picker.emitted<[typeof chosen]>('choose')![0]![0] })
  expect(picker.get('footer').text()).toContain('18:00~21:00')
})
