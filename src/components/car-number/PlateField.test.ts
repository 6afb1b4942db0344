import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, ref } from 'vue'
import { expect, test } from 'vitest'
import { openAsPage } from '@/test/page'
import PlateField from './PlateField.vue'

async function show(props: object) {
  const plate = ref('粤B1')
  const page = defineComponent(
    () => () =>
      h(PlateField, {
        ...props,
        modelValue: plate.value,
        'onUpdate:modelValue': (text) => (plate.value = text),
      }),
  )
  const app = await openAsPage(page)
  const press = (key: string) =>
    app
      .findAll('.key-board-row button')
      .find((one) => one.text() === key)!
      .trigger('click')
  const open = async () => {
    await app.get('.van-field :is(button, input)').trigger('click')
    await flushPromises()
  }
  await open()
  return { app, plate, press, open }
}

test.each([
  ['a form field', {}, '2', '粤B12', '粤B12'],
  ['a field that starts empty', { startEmpty: true }, '京', '粤B1', '京'],
  ['a search box', { search: true }, '2', '粤B1', '粤B12'],
])('%s %j: the key %s gives %s at once and %s once confirmed', async (_, props, key, typed, confirmed) => {
  const { app, plate, press, open } = await show(props)
  await press(key)
  expect(plate.value).toBe(typed)
  await app.get('.car-number-quit').trigger('click')
  expect(plate.value).toBe(typed)
  expect(app.find('.car-number').exists()).toBe(false)
  plate.value = '粤B1'
  await flushPromises()
  await open()
  await press(key)
  await app.get('.car-number .van-button').trigger('click')
  expect(plate.value).toBe(confirmed)
  expect(app.find('.car-number').exists()).toBe(false)
})
