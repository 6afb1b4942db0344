import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import NoteDetails from './NoteDetails.vue'

test('a draft waits while the user replies to somebody else, and a late answer closes only its own form', async () => {
  const server = startServer('1001')
  const page = await openAsPage(NoteDetails, { id: '8701', type: 'my' })
  await vi.waitFor(() => expect(page.text()).toContain('算我一个！'))
  const openForm = async (button: string) => {
    await page
      .findAll('button')
      .findLast((one) => one.text() === button)!
      .trigger('click')
    await flushPromises()
    return page.get('textarea')
  }

  await (await openForm('评论')).setValue('周六三点见')
  const reply = await openForm('回复')
  expect(reply.element.value).toBe('')
  await reply.setValue('好')
  expect((await openForm('评论')).element.value).toBe('周六三点见')

  const arrive = server.hold('/omComment/app/comment')
  await page.get('dialog form').trigger('submit')
  expect((await openForm('回复')).element.value).toBe('好')
  arrive()
  await vi.waitFor(() => expect(page.text()).toContain('周六三点见'))
  expect(page.get('textarea').element.value).toBe('好')
})
