import { effectScope } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { closePages, openPage, useQuery } from '@/navigation'
import { openAsPage } from '@/test/page'
import { $onfire } from './onfire'

const devSn = (sn: string) => ({ devSn: sn })

beforeEach(() => $onfire.un('EventDevSelect'))

test('removes one listener by its handle, and all listeners by the event’s name', () => {
  const [first, second, other] = [vi.fn(), vi.fn(), vi.fn()]
  const subscription = $onfire.on('EventDevSelect', first)
  $onfire.on('EventDevSelect', second)
  $onfire.on('EventLoadChange', other)

  $onfire.fire('EventDevSelect', devSn('1'))
  $onfire.un(subscription)
  $onfire.fire('EventDevSelect', devSn('2'))
  $onfire.un('EventDevSelect')
  $onfire.fire('EventDevSelect', devSn('3'))
  $onfire.fire('EventLoadChange', { isReload: true })

  expect(first.mock.calls).toEqual([[devSn('1')]])
  expect(second.mock.calls).toEqual([[devSn('1')], [devSn('2')]])
  expect(other).toHaveBeenCalledOnce()
})

test('a listener ends with its component, and a failing one doesn’t stop the others', () => {
  const page = effectScope()
  const [gone, stays] = [vi.fn(), vi.fn()]
  vi.spyOn(console, 'error').mockReturnValue()
  $onfire.on('EventDevSelect', () => {
    throw new Error('broken page')
  })
  page.run(() => $onfire.on('EventDevSelect', gone))
  $onfire.on('EventDevSelect', stays)
  page.stop()
  $onfire.fire('EventDevSelect', devSn('1'))
  expect(gone).not.toHaveBeenCalled()
  expect(stays).toHaveBeenCalledOnce()
})

test('a choice reaches only the top one of two open forms of the same kind', async () => {
  const taken: string[] = []
  const setup = () => {
    const { name } = useQuery()
    $onfire.on('EventDevSelect', ({ devSn }) => taken.push(`${name} ${devSn}`))
    return () => name
  }
  const app = await openAsPage({ setup }, { name: 'below' })
  await openPage('/pages/to-link/to-link', { name: 'above' })
  await vi.waitFor(() => expect(app.text()).toContain('above'))
  $onfire.fire('EventDevSelect', devSn('1'))
  closePages()
  await vi.waitFor(() => expect(app.text()).not.toContain('above'))
  $onfire.fire('EventDevSelect', devSn('2'))
  expect(taken).toEqual(['above 1', 'below 2'])
})
