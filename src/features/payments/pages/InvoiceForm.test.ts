import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { invoiceBook } from '../../../../server/invoices'
import InvoiceForm from './InvoiceForm.vue'

test('an invoice for a person doesn’t carry the tax number that was typed for a company', async () => {
  startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  const page = await openAsPage(InvoiceForm, { orderType: '5', orderIds: '2', total: '99.00' })
  const type = (placeholder: string, text: string) =>
    page.get(`[placeholder="${placeholder}"]`).setValue(text)
  await type('请输入税号', '91440300MA5F12345X')
  await page.findAll('[type=radio]')[1]!.setValue()
  await type('请输入发票抬头', '顾先生')
  await type('请输入手机号码', '13800000001')
  await type('请输入电子邮箱', 'gu@hestrel.example')
  await page.get('form').trigger('submit')
  await vi.waitFor(() =>
    expect(invoiceBook.invoices[0]).toMatchObject({ buyerName: '顾先生', buyerTaxNo: '' }),
  )
})
