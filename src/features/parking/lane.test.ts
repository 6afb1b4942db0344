import { beforeEach, expect, test } from 'vitest'
import { removeStored, store } from '@/platform/storage'
import { noAnswer } from '@/request'
import { startServer } from '@/test/server'
import {
  storeScannedLane,
  carInPark,
  chargeDetails,
  hasFeeButton,
  readLaneCode,
  scannedCarPark,
  storedFee,
  feeButtonAction,
} from './lane'

beforeEach(() => removeStored('urlData', 'parkInfo', 'getCarOut'))

test.each([
  [
    { q: 'https://hestrel.example/park?communityId=201&scene=2&deviceId=a=b' },
    { communityId: '201', scene: '2', deviceId: 'a=b' },
  ],
  [{ q: 'https%3A%2F%2Fhestrel.example%2Fpark%3Fscene%3D5' }, { scene: '5' }],
  [{ q: '%E0%A4%A' }, {}],
  [{ q: 'https://hestrel.example/park' }, {}],
  [
    { communityId: '201', scene: '1' },
    { communityId: '201', scene: '1' },
  ],
])('the lane’s code %j is read as %j', (query, lane) => expect(readLaneCode(query)).toEqual(lane))

test('a new scan clears the previous car, and the car park if it is another one', () => {
  store('getCarOut', { carNo: '粤B12345' })
  store('parkInfo', { name: '枫林小区停车场', communityId: 201 })
  storeScannedLane({ communityId: '201', scene: '2' })
  expect(storedFee()).toBeUndefined()
  expect(scannedCarPark().name).toBe('枫林小区停车场')
  storeScannedLane({ communityId: '202', scene: '2' })
  expect(scannedCarPark()).toEqual({})
})

test.each([
  ['20.00', '15.00', '粤B12345', 'pay', true],
  ['20.00', '0.00', '粤B12345', 'settle', true],
  ['20.00', 0, '无牌0001', 'openBarrier', true],
  ['0.00', '0.00', '无牌0001', 'openBarrier', true],
  ['0.00', '0.00', '粤B12345', 'settle', false],
  ['20.00', '0.01', '无牌0001', 'pay', true],
])(
  'a fee of %s with %s due for %s leads to “%s”, button: %s',
  (parkFee, payFee, carNo, action, isOffered) => {
    const fee = { parkFee, payFee, parkInParkRecord: { carNo } }
    expect([feeButtonAction(fee), hasFeeButton(fee)]).toEqual([action, isOffered])
  },
)

test('the fee breakdown contains only the lines with one label and one value', () => {
  expect(chargeDetails('免费时长：  15分钟\n合计\n每日：封顶：40元\n标准： 5元')).toEqual([
    ['免费时长', '15分钟'],
    ['标准', ' 5元'],
  ])
})

test.each([
  ['succeeds if the server has recorded it', true, '2026-05-01 08:00:00', 0],
  ['fails if the car was already inside', true, '2026-05-01 08:00:01', noAnswer],
  ['fails if the request never arrived', false, '2026-05-01 08:00:00', noAnswer],
])('when the answer gets lost, a car’s entry %s', async (_, arrives, inTime, code) => {
  const server = startServer('1001')
  const entry = { communityId: '201', deviceId: '3003', carNo: 'driver', carNoType: '1', remark: '-' }
  if (inTime.endsWith('1')) await carInPark({ ...entry, inTime: '2026-05-01 08:00:00' })
  server.lose('carInPark', arrives)
  expect((await carInPark({ ...entry, inTime })).code).toBe(code)
})
