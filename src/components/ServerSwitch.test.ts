import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { onPullDownRefresh } from '@/navigation'
import { noAnswer, type Answer } from '@/request'
import { openAsPage } from '@/test/page'
import ServerSwitch from './ServerSwitch.vue'

test.each([
  ['accepts', 0, 'true'],
  ['refuses', 5, 'false'],
  ['accepts but its answer gets lost', noAnswer, 'true'],
])('the switch shows the server’s state if the server %s', async (_, code, position) => {
  let answer!: (answer: Answer) => void
  const send = vi.fn(() => new Promise<Answer>((resolve) => (answer = resolve)))
  const app = await openAsPage(
    defineComponent(() => {
      const known = ref(false)
      onPullDownRefresh(() => (known.value = true))
      return () => h(ServerSwitch, { title: 'calls', modelValue: known.value, send })
    }),
  )
  const isOn = () => app.find('[role=switch]').attributes('aria-checked')
  await app.find('[role=switch]').trigger('click')
  expect(isOn()).toBe('false')
  answer({ code, msg: '', data: undefined })
  await flushPromises()
  expect(send).toHaveBeenCalledExactlyOnceWith(true)
  expect(isOn()).toBe(position)
})
