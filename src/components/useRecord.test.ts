import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, type Ref } from 'vue'
import { expect, test, vi } from 'vitest'
import { closePages, openPage, refreshCurrentPage, stack } from '@/navigation'
import { noAnswer, type Answer } from '@/request'
import { openAsPage } from '@/test/page'
import { useRecord } from './useRecord'

test('a page that the user has left doesn’t act on its record until the user returns', async () => {
  let settle!: (answer: Answer<string>) => void
  const load = vi.fn(() => new Promise<Answer<string>>((resolve) => (settle = resolve)))
  const act = vi.fn()
  const answer = async () => {
    settle({ code: 0, msg: '', data: 'bill' })
    await flushPromises()
  }
  const page = defineComponent({
    async setup() {
      await useRecord(load)
      act()
      return () => h('p')
    },
  })

  await openAsPage(page)
  closePages()
  await answer()
  expect(act).not.toHaveBeenCalled()

  await openAsPage(page)
  await openPage('/pages/main/main')
  await answer()
  expect(act).not.toHaveBeenCalled()
  closePages()
  await vi.waitFor(() => expect(load).toHaveBeenCalledTimes(3))
  await answer()
  expect(act).toHaveBeenCalledOnce()
})

test.each([
  ['a tap', () => stack.at(-1)!.retry!()],
  ['a pull-down', refreshCurrentPage],
])('a page with several failed records reloads each of them once after %s', async (_, ask) => {
  const load = vi.fn(async (): Promise<Answer<string | undefined>> => ({
    code: 7,
    msg: '',
    data: undefined,
  }))
  const app = await openAsPage(
    defineComponent(async () => {
      await Promise.all([useRecord(load), useRecord(load)])
      return () => h('p', 'both')
    }),
  )
  await flushPromises()
  load.mockResolvedValue({ code: 0, msg: '', data: 'record' })
  void ask()
  await flushPromises()
  expect(app.text()).toContain('both')
  expect(load).toHaveBeenCalledTimes(4)
})

test('a late answer doesn’t overwrite what the page has changed meanwhile', async () => {
  const answer = (data: string): Answer<string> => ({ code: 0, msg: '', data })
  const load = vi.fn(async () => answer('as it was'))
  let bill!: Ref<string>
  await openAsPage(
    defineComponent(async () => {
      bill = (await useRecord(load)).record
      return () => h('p', bill.value)
    }),
  )
  await flushPromises()
  let settle!: (answer: Answer<string>) => void
  load.mockReturnValue(new Promise((resolve) => (settle = resolve)))
  const reading = refreshCurrentPage()
  bill.value = 'changed'
  settle(answer('as it was'))
  await reading
  expect(bill.value).toBe('changed')
})

test('`ifRefused` stands in neither for a lost answer nor for a record that has already loaded', async () => {
  const load = vi.fn(async () => ({ code: noAnswer, msg: '', data: '' }))
  const app = await openAsPage(
    defineComponent(async () => {
      const { record } = await useRecord(load, { ifRefused: 'none' })
      return () => h('p', record.value)
    }),
  )
  for (const [code, data, shown] of [
    [noAnswer, '', '加载失败'],
    [1, '', 'none'],
    [0, 'wallet', 'wallet'],
    [1, '', 'wallet'],
  ] as const) {
    load.mockResolvedValue({ code, msg: '', data })
    await refreshCurrentPage()
    await flushPromises()
    expect(app.text()).toContain(shown)
  }
})
