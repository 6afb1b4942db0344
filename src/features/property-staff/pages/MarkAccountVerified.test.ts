import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { wait } from '@/platform/wait'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MarkAccountVerified from './MarkAccountVerified.vue'

let server: ReturnType<typeof startServer>
beforeEach(() => {
  server = startServer('1002')
})

test('a late answer for a previous phone number doesn’t change the account that staff verify', async () => {
  const page = await openAsPage(MarkAccountVerified)
  const look = async (phone: string) => {
    await page.get('input').setValue(phone)
    await page.get('form').trigger('submit')
  }
  const answerFirst = server.hold('')
  await look('13800000001')
  const answerSecond = server.hold('')
  await look('13800000003')
  answerSecond()
  await vi.waitFor(() => expect(page.text()).toContain('李想'))
  answerFirst()
  await vi.waitFor(() => expect(server.asked).toHaveLength(2))
  await wait(50)
  expect(page.text()).not.toContain('陈晓雨')

  const verify = page.findAll('button').find((button) => button.text() === '更改为已实名')!
  await verify.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('更改成功'))
  expect(server.state.people[2]!.verifyStatus).toBe(1)
})
