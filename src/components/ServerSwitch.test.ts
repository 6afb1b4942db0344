import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import type { Answer } from '@/request'
import ServerSwitch from './ServerSwitch.vue'

test.each([
  [0, 'true'],
  [5, 'false'],
])('a switch to which the server answers %i stands at %s', async (code, position) => {
  let answer!: (answer: Answer) => void
  const send = vi.fn(() => new Promise<Answer>((resolve) => (answer = resolve)))
  const app = mount(ServerSwitch, { props: { title: 'calls', modelValue: false, send } })
  const isOn = () => app.find('[role=switch]').attributes('aria-checked')
  await app.find('[role=switch]').trigger('click')
  expect(isOn()).toBe('false')
  answer({ code, msg: '', data: undefined })
  await flushPromises()
  expect(send).toHaveBeenCalledExactlyOnceWith(true)
  expect(isOn()).toBe(position)
})
