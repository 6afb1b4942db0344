import { beforeEach, expect, test, vi } from 'vitest'
import { readStored, removeStored, store } from '@/platform/storage'
import { $editUserInfo, $removeUserInfo } from '@/records'
import { addBluetoothOpenDoorRecord, filterOpenDoorType, type OpenRecord } from './openRecords'

const row = (number: string): OpenRecord => ({ devSn: '1', eventType: 0, eventTime: '', number })
const [x, y, z] = ['X', 'Y', 'Z'].map(row) as [OpenRecord, OpenRecord, OpenRecord]
const waiting = () => readStored('notUploadedRecord')

const uploads: string[] = []
const upload = vi.fn<() => Promise<Response>>()

beforeEach(() => {
  removeStored('notUploadedRecord')
  $editUserInfo('accessToken', 'token')
  uploads.length = 0
  upload.mockReset()
  vi.stubGlobal('fetch', (_: string, { body }: { body: string }) => {
    uploads.push((JSON.parse(body) as OpenRecord[]).map(({ number }) => number).join())
    return upload()
  })
})

const taken = () => Promise.resolve(Response.json({ code: 0 }))
const refused = () => Promise.resolve(Response.json({ code: 1 }))

test('what a device recorded becomes what the server stores', () => {
  const date = '20240305081502'
  const rows = filterOpenDoorType(
    [
      { type: 2, result: '0', date, cardno: '77' },
      { type: 1, result: 1, date },
      { type: 4, result: 0, date },
      { type: 9, result: 2, date, identity: '88' },
      { type: 12, result: 0, date },
    ],
    { devSn: '1700000001' },
  )
  const common = { devSn: '1700000001', eventTime: '2024-03-05 08:15:02' }
  expect(rows).toEqual([
    { ...common, eventType: 0, number: '77' },
    { ...common, eventType: 79, number: '' },
    { ...common, eventType: 999, number: '' },
    { ...common, eventType: 68, number: '88' },
    common,
  ])
})

test('rows wait until the server takes them', async () => {
  store('notUploadedRecord', [x])
  upload.mockImplementationOnce(refused)
  await addBluetoothOpenDoorRecord([y])
  expect(waiting()).toEqual([y, x])

  upload.mockRejectedValueOnce(new Error('offline'))
  await addBluetoothOpenDoorRecord([])
  expect(waiting()).toEqual([y, x])

  upload.mockImplementationOnce(taken)
  await addBluetoothOpenDoorRecord([z])
  expect(uploads).toEqual(['Y,X', 'Y,X', 'Z,Y,X'])
  expect(waiting()).toEqual([])
})

test('rows wait for the user whose they are', async () => {
  $editUserInfo('id', '1001')
  upload.mockImplementation(refused)
  await addBluetoothOpenDoorRecord([x])
  upload.mockImplementation(taken)
  $editUserInfo('id', '1002')
  await addBluetoothOpenDoorRecord([y])
  $editUserInfo('id', '1001')
  await addBluetoothOpenDoorRecord([z])
  expect(uploads).toEqual(['X', 'Y', 'Z,X'])
  $editUserInfo('id', undefined)
})

test('who signs in during an upload loses no row to it', async () => {
  store('notUploadedRecord', [{ ...y, userId: '1002' }])
  $editUserInfo('id', '1001')
  let answer: (response: Response) => void = () => {}
  upload.mockImplementationOnce(() => new Promise((resolve) => (answer = resolve)))
  upload.mockImplementation(taken)
  const first = addBluetoothOpenDoorRecord([x])
  $editUserInfo('id', '1002')
  answer(Response.json({ code: 0 }))
  await first
  expect(uploads).toEqual(['X', 'Y'])
  $editUserInfo('id', undefined)
})

test('rows that come during an upload follow it, and no row goes twice', async () => {
  let answerFirst: (answer: Response) => void = () => {}
  upload.mockImplementationOnce(() => new Promise((resolve) => (answerFirst = resolve)))
  upload.mockImplementation(taken)
  const first = addBluetoothOpenDoorRecord([x])
  await addBluetoothOpenDoorRecord([y])
  expect(waiting()).toEqual([y, x])
  answerFirst(Response.json({ code: 0 }))
  await first
  expect(uploads).toEqual(['X', 'Y'])
  expect(waiting()).toEqual([])
})

test('an answer that never comes leaves the rows for the next upload', async () => {
  vi.useFakeTimers()
  upload.mockImplementationOnce(() => new Promise(() => {}))
  const first = addBluetoothOpenDoorRecord([x])
  await vi.advanceTimersByTimeAsync(60000)
  await first
  vi.useRealTimers()
  expect(waiting()).toEqual([x])
  upload.mockImplementation(taken)
  await addBluetoothOpenDoorRecord([y])
  expect(uploads).toEqual(['X', 'Y,X'])
})

test('nothing is sent for nobody, nor kept for the next user', async () => {
  store('notUploadedRecord', [x])
  $removeUserInfo()
  await addBluetoothOpenDoorRecord([y])
  expect(uploads).toEqual([])
  expect(waiting()).toEqual([x])
})
