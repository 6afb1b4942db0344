import { expect, test } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import PublishDiscount from './PublishDiscount.vue'

test('Enter in the title leads on to the text and doesn’t submit what is half written there', async () => {
  const { asked } = startServer('1001')
  const page = await openAsPage(PublishDiscount)
  const text = page.get('[role=textbox]')
  text.element.textContent = '全场八折，'
  await text.trigger('input')
  await page.get('input').trigger('keypress', { key: 'Enter', keyCode: 13 })
  expect(document.activeElement).toBe(text.element)
  expect(asked).not.toContain('/omCoupon/app/add')
})
