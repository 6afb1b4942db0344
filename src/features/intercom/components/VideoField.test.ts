import { mount } from '@vue/test-utils'
import { resolveObjectURL } from 'node:buffer'
import { expect, test } from 'vitest'
import VideoField from './VideoField.vue'

test('the chosen video can be played, and the previous one is released from memory', async () => {
  const field = mount(VideoField, { props: { seconds: 60 } })
  const choose = async (text: string) => {
    await field.setProps({ modelValue: new Blob([text]) })
    return field.get('video').element.src
  }
  const first = await choose('first')
  expect(resolveObjectURL(first)).toBeDefined()
  const second = await choose('second')
  expect(resolveObjectURL(second)).toBeDefined()
  expect(resolveObjectURL(first)).toBeUndefined()
})
