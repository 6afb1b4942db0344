import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import EditPerson from './EditPerson.vue'

test('saving a name keeps the phone number that staff have corrected in the meantime', async () => {
  const person = startServer('1001').state.people.find(({ id }) => id === '1103')!
  const infoObj = { id: '3009', empId: '1103', name: '林芳', gender: 1, phone: '13800001103' }
  const page = await openAsPage(EditPerson, { infoObj })
  await vi.waitFor(() => expect(page.find('form').exists()).toBe(true))
  person.phone = '13911112222'
  await page.get('input').setValue('林芬')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('修改成功'))
  expect(person).toMatchObject({ realName: '林芬', phone: '13911112222' })
})
