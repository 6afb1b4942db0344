import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import FindPerson from './FindPerson.vue'

test('the visitor learns that nobody has the phone number', async () => {
  startServer()
  const page = await openAsPage(FindPerson, { communityId: '201' })
  await page.get('input').setValue('13999999999')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(page.text()).toContain('暂无数据'))
})
