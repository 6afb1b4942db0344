import { expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import MarkAccountVerified from './MarkAccountVerified.vue'

test('staff verify the account of the phone number that stands above it', async () => {
  const server = startServer('1002')
  const page = await openAsPage(MarkAccountVerified)
  await page.get('input').setValue('13800000001')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(page.text()).toContain('陈晓雨'))
  await page.get('input').setValue('13800000003')
  expect(page.text()).not.toContain('陈晓雨')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(page.text()).toContain('李想'))

  const verify = page.findAll('button').find((button) => button.text() === '更改为已实名')!
  await verify.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('更改成功'))
  expect(server.state.people[2]!.verifyStatus).toBe(1)
})

test('staff can’t verify an identity that its user has changed since they looked it up', async () => {
  const server = startServer('1002')
  const page = await openAsPage(MarkAccountVerified)
  await page.get('input').setValue('13800000003')
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(page.text()).toContain('李想'))
  server.state.people[2]!.idCard = '440300196003020011'
  await page
    .findAll('button')
    .find((button) => button.text() === '更改为已实名')!
    .trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('身份信息已更新，请重新核对'))
  expect(server.asked).not.toContain('/appUser/app/updateVerifyStatus')
  expect(page.text()).not.toContain('李想')
})
