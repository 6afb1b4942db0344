import { expect, test, vi } from 'vitest'
import { h, ref } from 'vue'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import type { Product } from '../venue'
import ProductField from './ProductField.vue'

test('the user can correct the quantity of one of two products', async () => {
  startServer('1001')
  const chosen = ref<Product[]>([])
  const page = await openAsPage({
    render: () =>
      h(ProductField, {
        siteId: '47',
        modelValue: chosen.value,
        'onUpdate:modelValue': (products) => (chosen.value = products),
      }),
  })
  const plus = () => page.findAll('.strip .van-stepper__plus')
  await vi.waitFor(() => expect(plus()).toHaveLength(10))
  await page.findAll('.strip input')[1]!.setValue('1')
  await page.get('.van-cell').trigger('click')
  await page.findAll('.bottom-sheet .van-stepper__plus')[0]!.trigger('click')

  const quantity = page.get('.strip input')
  for (const text of ['', '1', '12']) await quantity.setValue(text)
  expect(chosen.value.map(({ num }) => num)).toEqual([12, 1])
})
