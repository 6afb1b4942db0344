import { flushPromises } from '@vue/test-utils'
import { defineComponent, h } from 'vue'
import { expect, test, vi } from 'vitest'
import { stack } from '@/navigation'
import type { Answer } from '@/request'
import { openAsPage } from '@/test/page'
import { useRecord } from './useRecord'

test('a page with several records that could not be read tries all of them again', async () => {
  const load = vi.fn(async (): Promise<Answer<string | undefined>> => ({ code: 7, msg: '', data: undefined }))
  const app = await openAsPage(
    defineComponent(async () => {
      await Promise.all([useRecord(load), useRecord(load)])
      return () => h('p', 'both')
    }),
  )
  await flushPromises()
  load.mockResolvedValue({ code: 0, msg: '', data: 'record' })
  stack.at(-1)!.askAgain!()
  await flushPromises()
  expect(app.text()).toContain('both')
})
