import { afterEach, expect, test, vi } from 'vitest'
import { askServerToOpen, fetchOwnDoors } from '@/common/doors'
import { store } from '@/platform/storage'
import { startServer } from '@/test/server'
import { fetchDevices, isListed, isStillListed } from './deviceList'
import { addDevice, atRoomDoor } from './installation'
import { deleteDevice } from './remote'

afterEach(() => void vi.useRealTimers())

test('an installer can use the device list offline for up to seven days', async () => {
  const server = startServer('1002')
  const { data } = await fetchDevices('201', [])
  expect(data.length).toBeGreaterThan(0)
  server.offline = true
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 6 * 24 * 3600_000 })
  expect(await fetchDevices('201', [])).toMatchObject({ code: 0, data })
  vi.setSystemTime(Date.now() + 24 * 3600_000)
  expect((await fetchDevices('201', [])).data).toEqual([])
  // Setting the phone's date back doesn't help.
  vi.setSystemTime(Date.now() - 24 * 3600_000)
  expect((await fetchDevices('201', [])).data).toEqual([])
})

test('a device stays listed after a network or server error, until a new list lacks it', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '' } })
  const device = (await fetchDevices('201', [])).data[0]!
  server.offline = true
  expect([isListed(device), await isStillListed(device)]).toEqual([true, true])
  server.offline = false
  server.refuse('getAppDevAuthorizeList')
  expect(await isStillListed(device)).toBe(true)
  server.answer('getAppDevAuthorizeList', { code: 0, data: [] })
  expect(await isStillListed(device)).toBe(false)
})

test('a device is no longer listed once a colleague has swapped it with another one', async () => {
  const server = startServer('1002', { currentCommunity: { id: '201', name: '' } })
  const [one, other] = (await fetchDevices('201', [])).data
  const data = [
    { ...one, devSn: other!.devSn },
    { ...other, devSn: one!.devSn },
  ]
  server.answer('getAppDevAuthorizeList', { code: 0, data })
  expect(await isStillListed(one!)).toBe(false)
})

test('a door that staff delete no longer opens, and a lock that they install is among its owner’s doors', async () => {
  const { state } = startServer('1002')
  const hall = (await fetchDevices('201', [])).data.find(({ devName }) => devName === '1栋大堂')!
  expect(await askServerToOpen(hall)).toMatchObject({ code: 0 })
  await deleteDevice(hall)
  expect(await askServerToOpen(hall)).toMatchObject({ code: 1 })

  const place = { communityId: '201', buildingId: '401', roomId: '501' }
  await addDevice({
    ...place,
    doorType: atRoomDoor,
    accDoorNo: '1',
    devSn: '1900000003',
    doorName: '1801门锁',
  })
  const ownSerials = async () => (await fetchOwnDoors('201')).data.map(({ devSn }) => devSn)
  expect(await ownSerials()).not.toContain('1900000003')
  state.people.find(({ id }) => id === '1001')!.accessToken = 'owner'
  store('userInfo', { id: '1001', accessToken: 'owner' })
  expect(await ownSerials()).toContain('1900000003')
})
