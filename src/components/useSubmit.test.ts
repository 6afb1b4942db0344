import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, nextTick, ref } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { closePages, openPage, stack } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { $editAppInfo } from '@/records'
import { noAnswer, type Answer } from '@/request'
import { openAsPage } from '@/test/page'
import { useSubmit } from './useSubmit'
import { useAsyncInput } from './useAsyncInput'

const name = ref('')
const isOpen = ref(true)
let settle: (answer: Partial<Answer> | Error) => void
const send = vi.fn(
  () =>
    new Promise<Answer>((resolve, reject) => {
      settle = (answer) => (answer instanceof Error ? reject(answer) : resolve(answer as Answer))
    }),
)
const reload = vi.fn()
const next = vi.fn<() => unknown>(() => closePages())
let form: ReturnType<typeof useSubmit>
let choosePhoto: () => void
let finishPhoto: (isTaken?: false) => void

beforeEach(async () => {
  send.mockClear()
  reload.mockClear()
  next.mockClear()
  feedback.toast = null
  name.value = 'Ann'
  isOpen.value = true
  const Form = defineComponent(() => {
    choosePhoto = useAsyncInput(() => new Promise((resolve) => (finishPhoto = resolve)))
    form = useSubmit({
      validate: () => [
        [name.value, 'no name'],
        [name.value.length < 5, 'too long'],
      ],
      send,
      successMessage: 'sent',
      next,
      reload,
    })
    return () => h('p')
  })
  await openAsPage(defineComponent(() => () => (isOpen.value ? h(Form) : h('p'))))
  vi.useFakeTimers()
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['', 'no name'],
  ['Annabel', 'too long'],
])('shows the message of the first failed check and sends nothing: "%s"', (text, message) => {
  name.value = text
  void form.submit()
  expect(feedback.toast?.title).toBe(message)
  expect(send).not.toHaveBeenCalled()
})

test('sends a form once despite repeated taps, and closes the page after the user has read the result', async () => {
  void form.submit()
  void form.submit()
  settle({ code: 0 })
  await vi.advanceTimersByTimeAsync(1000)
  void form.submit()
  expect(send).toHaveBeenCalledTimes(1)
  expect(feedback.toast?.title).toBe('sent')
  expect(stack).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(600)
  expect(stack).toHaveLength(1)
})

test.each([
  ['sends the form once its photo has been read', undefined, 1],
  ['sends nothing if the form’s photo fails', false, 0],
] as const)('%s', async (_, isTaken, sent) => {
  choosePhoto()
  void form.submit()
  await vi.advanceTimersByTimeAsync(1000)
  expect(send).not.toHaveBeenCalled()
  finishPhoto(isTaken)
  await vi.advanceTimersByTimeAsync(0)
  expect(send).toHaveBeenCalledTimes(sent)
})

test('sends nothing if the user closes the form while its photo is still being read', async () => {
  choosePhoto()
  void form.submit()
  isOpen.value = false
  await nextTick()
  finishPhoto()
  await vi.advanceTimersByTimeAsync(1000)
  expect(send).not.toHaveBeenCalled()
})

test.each([{ code: 0 }, { code: noAnswer }])(
  'if the user has opened another page, a sent form continues only when they return: %o',
  async (answer) => {
    void form.submit()
    await openPage('/pages/main/main')
    settle(answer)
    await vi.advanceTimersByTimeAsync(2000)
    expect([stack.length, reload.mock.calls.length]).toEqual([3, 0])
    closePages()
    await vi.advanceTimersByTimeAsync(0)
    expect([stack.length, reload.mock.calls.length]).toEqual(answer.code ? [2, 1] : [1, 0])
  },
)

test('a lookup opens nothing once the user has opened another page', async () => {
  const open = vi.fn()
  const Lookup = defineComponent(() => {
    form = useSubmit({ send, nextIfHere: open })
    return () => h('p')
  })
  await openAsPage(Lookup)
  void form.submit()
  await openPage('/pages/main/main')
  settle({ code: 0 })
  await vi.advanceTimersByTimeAsync(0)
  closePages()
  await vi.advanceTimersByTimeAsync(0)
  expect(open).not.toHaveBeenCalled()
})

test('the previous page reloads if the user has gone back before the answer arrives', async () => {
  const refresh = vi.fn()
  stack[0]!.listeners.pullDownRefresh.add(refresh)
  void form.submit()
  closePages()
  settle({ code: 0 })
  await vi.advanceTimersByTimeAsync(2000)
  expect(refresh).toHaveBeenCalledOnce()
  expect(stack).toHaveLength(1)
})

test('the page reloads if the user has closed its form before the answer arrives', async () => {
  const refresh = vi.fn()
  stack.at(-1)!.listeners.pullDownRefresh.add(refresh)
  void form.submit()
  isOpen.value = false
  await nextTick()
  settle({ code: 0 })
  await vi.advanceTimersByTimeAsync(2000)
  expect(refresh).toHaveBeenCalledOnce()
  expect(stack).toHaveLength(2)
})

test('the page reloads before a retry if the answer got lost, but not if nothing was sent', async () => {
  reload.mockImplementationOnce(async () => expect(form.busy.value).toBe(true))
  const sent = form.submit()
  settle({ code: noAnswer })
  await sent
  expect(reload).toHaveBeenCalledOnce()
  expect([form.busy.value, feedback.toast, stack.length]).toEqual([false, null, 2])

  $editAppInfo('networkType', 'none')
  const unsent = form.submit()
  settle({ code: noAnswer })
  await unsent
  $editAppInfo('networkType', 'wifi')
  expect(reload).toHaveBeenCalledOnce()
})

test.each([
  [0, next],
  [noAnswer, reload],
])('a retry after code %i repeats only the failed next step, not the request', async (code, way) => {
  way.mockResolvedValueOnce(false)
  void form.submit()
  settle({ code })
  await vi.advanceTimersByTimeAsync(2000)
  await form.submit()
  expect([send.mock.calls.length, way.mock.calls.length]).toEqual([1, 2])
})

test.each([
  [{ code: 7 }, 1],
  [new Error('unreadable picture'), 0],
])('after %s, the user can retry and the page reloads only if the server refused', async (end, times) => {
  const sent = form.submit().catch(() => {})
  expect(form.busy.value).toBe(true)
  settle(end)
  await sent
  await flushPromises()
  expect(feedback.toast).toBeNull()
  expect(stack).toHaveLength(2)
  expect(form.busy.value).toBe(false)
  expect(reload).toHaveBeenCalledTimes(times)
})
