import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import PaymentFeeConfirmDialog from './PaymentFeeConfirmDialog.vue'

vi.mock('@/platform/share', () => ({ sharePicture: vi.fn().mockRejectedValue(new Error('no space')) }))

test('if the fee notice can’t be shared, the user sees why and can still accept it', async () => {
  const [onConfirm, onCancel] = [vi.fn(), vi.fn()]
  const info = { time: '', location: '', reminderPayInfo: '按月缴费', reminderPayInfoHtml: '<p>逾期加收</p>' }
  const page = defineComponent(
    () => () => h(PaymentFeeConfirmDialog, { visible: true, info, onConfirm, onCancel }),
  )
  const app = await openAsPage(page)
  const dialog = app.get('dialog')
  expect(dialog.text()).not.toContain('按月缴费')

  const [share] = dialog.findAll('footer button')
  await share!.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('分享失败: no space'))
  expect([onConfirm.mock.calls.length, onCancel.mock.calls.length]).toEqual([0, 0])
  await dialog.findAll('footer button')[1]!.trigger('click')
  expect(onConfirm).toHaveBeenCalledOnce()
})
