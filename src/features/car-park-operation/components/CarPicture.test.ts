import { shallowMount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import CarPicture from './CarPicture.vue'

test('a car picture that failed to load is loaded again at the lane’s next update', async () => {
  const page = shallowMount(CarPicture, { props: { picture: '/car.png', retryKey: 1 } })
  await page.get('img').trigger('error')
  expect(page.find('img').exists()).toBe(false)
  await page.setProps({ retryKey: 2 })
  expect(page.get('img').attributes('src')).toBe('/car.png')
})
