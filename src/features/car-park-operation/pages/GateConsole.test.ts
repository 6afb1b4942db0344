import { beforeEach, expect, test, vi } from 'vitest'
import { feedback } from '@/navigation/dialogs'
import { $editUserInfo } from '@/records'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { carPark } from '../../../../server/carPark'
import { laneEvents } from '../../../../server/laneEvents'
import GateConsole from './GateConsole.vue'

beforeEach(() => {
  startServer().state.people[1]!.accessToken = 'token'
  $editUserInfo({ id: '1002', accessToken: 'token', currentCommunity: { id: '201', name: '枫林小区' } })
})

async function openLane(button = '确认入场') {
  const page = await openAsPage(GateConsole, { deviceId: carPark.lanes.find(({ id }) => id === '3001') })
  await vi.waitFor(() => expect(page.text()).toContain('需人工确认入场'), 3000)
  return page.findAll('button').find((one) => one.text() === button)
}

test('a finger that is down on the button of one car lets in no other that comes meanwhile', async () => {
  const button = (await openLane())!.element
  const [newest, ...others] = laneEvents.events.filter(({ parkEventType }) => parkEventType === 11004)
  laneEvents.events = [{ ...newest!, eventTime: '2999-01-01 00:00:00' }, ...others]
  await vi.waitFor(() => expect(button.isConnected).toBe(false), 3000)
})

test('a gate that is to open for one car stays shut where another has come before the remark is given', async () => {
  const sent = vi.spyOn(globalThis, 'fetch')
  await (await openLane('开闸'))!.trigger('click')
  const [newest, ...others] = laneEvents.events
  laneEvents.events = [{ ...newest!, eventTime: '2999-01-01 00:00:01', parkEventMsg: '车辆欠费' }, ...others]
  await vi.waitFor(() => expect(document.body.textContent).toContain('车辆欠费'), 3000)
  document.querySelector('dialog form')!.dispatchEvent(new Event('submit'))
  await vi.waitFor(() => expect(feedback.toast?.title).toContain('请核对'))
  expect(sent.mock.calls.filter(([address]) => String(address).includes('openOrCloseDoor'))).toEqual([])
})

test('who comes back to a lane before it has told of the car that was let in can’t let in a second one, but the same one where it never tells', async () => {
  const before = laneEvents.events
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  await (await openLane())!.trigger('click')
  await vi.waitFor(() => expect(laneEvents.events[0]!.parkEventMsg).toBe('入场成功'))
  laneEvents.events = before.filter(({ parkEventMsg }) => parkEventMsg !== '入场成功')
  expect(await openLane()).toBeUndefined()
  vi.advanceTimersByTime(30_000)
  expect(await openLane()).toBeDefined()
})
