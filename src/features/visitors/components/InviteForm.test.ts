import { afterEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import type { ChosenPicture } from '@/common/images'
import PhotoField from '@/components/PhotoField.vue'
import { closePages, openPage, registerPages, currentPage } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { visitStore } from '../../../../server/visits'
import InviteForm from './InviteForm.vue'

let finishPhoto: (photo: ChosenPicture) => void
vi.mock('@/common/images', async (load) => ({
  ...(await load<object>()),
  $chooseImage: () => new Promise((resolve) => (finishPhoto = resolve)),
}))

afterEach(() => void vi.useRealTimers())

async function openForm() {
  startServer('1001', { currentCommunity: { id: '201', name: '枫林小区' } })
  store('homeInfo', { visFieldCtrlDto: { certNo: '0' } })
  const place = { name: '1栋/1801', communityId: '201', roomId: '501' }
  return openAsPage({ render: () => h(InviteForm, { place }) })
}

async function sendWhileReadingPhoto() {
  const app = await openForm()
  await app.find('input[type=text]').setValue('孙悦')
  await app.find('[aria-label="上传照片"]').trigger('click')
  await app.find('form').trigger('submit')
}

test('an invitation includes a photo that is still loading when the user sends it', async () => {
  await sendWhileReadingPhoto()
  const before = visitStore.visits.length
  finishPhoto({ imagePath: 'blob:photo', imageBase64: 'data:image/png;base64,AAAA' })
  await vi.waitFor(() => expect(visitStore.visits.length).toBe(before + 1))
  expect(visitStore.visits[0]!.faceImage).not.toBe('')
})

test('a visitor’s photo doesn’t open doors for the next visitor’s invitation', async () => {
  const app = await openForm()
  app
    .getComponent(PhotoField)
    .vm.$emit('update:modelValue', [{ imagePath: 'blob:photo', imageBase64: 'AAAA' }])
  const before = visitStore.visits.length
  for (const sent of [1, 2])
    await vi.waitFor(async () => {
      await app.get('form').trigger('submit')
      expect(visitStore.visits.length).toBeGreaterThanOrEqual(before + sent)
    })
  expect(visitStore.visits[0]!.faceImage).toBe('')
})

test('the visitor’s pass opens when the user returns to a form that was sent meanwhile', async () => {
  const pass = '/sub-package1/pages/vis-pwd/vis-pwd'
  registerPages({ [pass]: async () => ({ default: defineComponent(() => () => h('p')) }) })
  await sendWhileReadingPhoto()
  await openPage('/pages/main/main')
  finishPhoto({ imagePath: 'blob:photo', imageBase64: 'AAAA' })
  // The user may be inviting the next visitor.
  await vi.waitFor(() => expect(feedback.toast?.title).toContain('孙悦\n提交成功'))
  closePages()
  await vi.waitFor(() => expect(currentPage()!.path).toBe(pass))
})

test('when the user returns to the form, the suggested visit again ends two hours from now', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 26, 10) })
  const app = await openForm()
  await openPage('/pages/main/main')
  vi.setSystemTime(new Date(2026, 11, 26, 11, 50))
  closePages()
  await vi.waitFor(() => expect(app.text()).toContain('2026-12-26 13:50'))
})

test('a visitor gets a valid pass although the form has stayed in sight for hours', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 26, 10) })
  const app = await openForm()
  vi.setSystemTime(new Date(2026, 11, 26, 13))
  const before = visitStore.visits.length
  await app.find('form').trigger('submit')
  await vi.waitFor(() => expect(visitStore.visits.length).toBe(before + 1))
  expect(visitStore.visits[0]!.accEnddatetime).toBe('2026-12-26 15:00:00')
})
