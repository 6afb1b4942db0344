import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { carPark } from '../../../../server/carPark'
import { laneEvents } from '../../../../server/laneEvents'
import GateConsole from './GateConsole.vue'

let server: ReturnType<typeof startServer>

beforeEach(() => {
  server = startServer('1002', { currentCommunity: { id: '201', name: '枫林小区' } })
})

async function openLane(button = '确认入场') {
  const page = await openAsPage(GateConsole, { deviceId: carPark.lanes.find(({ id }) => id === '3001') })
  await vi.waitFor(() => expect(page.text()).toContain('需人工确认入场'), 3000)
  return page.findAll('button').find((one) => one.text() === button)
}

test('a car keeps its entry button when it is reported again; another car gets a new one', async () => {
  const page = await openAsPage(GateConsole, { deviceId: carPark.lanes.find(({ id }) => id === '3001') })
  const admitButton = () => page.findAll('button').find((one) => one.text() === '确认入场')?.element
  await vi.waitFor(() => expect(admitButton()).toBeDefined(), 3000)
  const button = admitButton()!
  const held = laneEvents.events.find(({ parkEventType }) => parkEventType === 11004)!
  const report = (eventTime: string, carNo = held.carResult.carNo) =>
    (laneEvents.events = [
      { ...held, eventTime, parkEventMsg: eventTime, carResult: { ...held.carResult, carNo } },
      ...laneEvents.events,
    ])
  report('2999-01-01 00:00:00')
  await vi.waitFor(() => expect(page.text()).toContain('2999-01-01 00:00:00'), 3000)
  expect(admitButton()).toBe(button)
  report('2999-01-01 00:00:01', '粤B99999')
  await vi.waitFor(() => expect(button.isConnected).toBe(false), 3000)
})

test('staff open the gate by hand while cars arrive, and the dialog shows the latest event', async () => {
  await (await openLane('开闸'))!.trigger('click')
  const [newest, ...others] = laneEvents.events
  laneEvents.events = [{ ...newest!, eventTime: '2999-01-01 00:00:02', parkEventMsg: '车辆欠费' }, ...others]
  const form = document.querySelector('dialog form')!
  await vi.waitFor(() => expect(form.textContent).toContain('车辆欠费'), 3000)
  form.dispatchEvent(new Event('submit'))
  await vi.waitFor(() => expect(server.asked.join()).toContain('openOrCloseDoor'))
})

test('a tap beside a half-written remark, to hide the keyboard, keeps it', async () => {
  await (await openLane('开闸'))!.trigger('click')
  const remark = () => document.querySelector<HTMLTextAreaElement>('dialog[open] textarea')
  remark()!.closest('dialog')!.click()
  await flushPromises()
  expect(remark()).not.toBeNull()
})

test('staff can let the same car in again only after 30 seconds without a report from the lane', async () => {
  const before = laneEvents.events
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await (await openLane())!.trigger('click')
  await vi.waitFor(() => expect(laneEvents.events[0]!.parkEventMsg).toBe('入场成功'))
  // The camera has read the car once more before the gate opened.
  laneEvents.events = before
    .filter(({ parkEventMsg }) => parkEventMsg !== '入场成功')
    .map((event) => (event.parkEventType === 11004 ? { ...event, eventTime: '2999-01-01 00:00:03' } : event))
  expect(await openLane()).toBeUndefined()
  vi.advanceTimersByTime(30_000)
  expect(await openLane()).toBeDefined()
})
