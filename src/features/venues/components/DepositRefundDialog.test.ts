import { expect, test } from 'vitest'
import { h } from 'vue'
import { openAsPage } from '@/test/page'
import type { Booking } from '../bookings'
import type { DialogSubmission } from './BookingActionsProvider.vue'
import DepositRefundDialog from './DepositRefundDialog.vue'

test.each([
  ['1 050,00 元', '1050.00'],
  ['12a3', '12.00'],
  ['-5', '0.00'],
])('staff who type “%s” are asked whether to refund %s', async (typed, amount) => {
  const booking = { id: 1, siteName: '', status: 1, depositFee: '2000.00' } as Booking
  let question = ''
  const onSend = ({ confirm }: DialogSubmission) => void (question = confirm!())
  const page = await openAsPage(() => h(DepositRefundDialog, { booking, onSend }))
  await page.get('.form-dialog input').setValue(typed)
  await page.get('.form-dialog').trigger('submit')
  expect(question).toContain(`￥${amount} `)
})
