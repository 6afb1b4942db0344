// Events at the lanes of the sample car parks: cars that entered, left, were held or refused.
import { carPark, exitFee, type ParkedCar } from './carPark.ts'
import { createStore } from './state.ts'
import { timeText } from './time.ts'

export const events = {
  entered: [11000, '入场成功'],
  held: [11004, '需人工确认入场'],
  refusedAtEntry: [12001, '禁止入场'],
  left: [21000, '出场成功'],
  unknownAtExit: [22001, '无在场记录'],
  refusedAtExit: [22003, '禁止出场'],
  owes: [23001, '请缴纳停车费'],
  paid: [23002, '缴费成功'],
} as const

interface EventDetails {
  carNo: string
  carNoType?: number
  carType?: number
  /** The reason for a refusal. */
  remark?: string
  /** The parked car, once it has entered. */
  stay?: ParkedCar
  /** The fee that is due or has been paid. */
  fee?: object
  /** The age of the event, in ms. */
  age?: number
}

/** The parking record, as staff see it. */
export const stayOf = (car: ParkedCar, outTime = '') => ({
  id: car.id,
  recordNo: car.recordNo,
  carNo: car.carNo,
  carType: car.carType,
  carNoType: car.carNoType,
  communityId: car.communityId,
  inTime: car.inTime,
  outTime,
  inDeviceName: car.inDeviceName,
  areaName: car.areaName,
  inImg: car.inImg,
  payFee: car.paidFee.toFixed(2),
})

function newEvent(deviceId: string, [code, text]: readonly [number, string], car: EventDetails) {
  const { carNo, carNoType = 1, carType = 1, remark = '', stay, fee, age = 0 } = car
  const eventTime = timeText(new Date(Date.now() - age))
  const isOut = code === events.left[0] || code === events.paid[0]
  return {
    parkEventType: code,
    parkEventMsg: text,
    eventTime,
    deviceId,
    carResult: {
      carNo,
      carNoType,
      carType,
      remark,
      img: `/app/sample/car.png?${new URLSearchParams({ title: carNo })}`,
      parkInParkRecord: stay && stayOf(stay, isOut ? eventTime : ''),
      parkDevice: { id: deviceId },
    },
    outCarResult: fee,
  }
}

const minute = 60_000

/** About a thousand earlier events at the busiest exit. */
const earlier = Array.from({ length: 990 }, (_, at): [keyof typeof events, EventDetails] => {
  const carNo = `粤A${10000 + at * 37}`
  const age = (at + 2) * 7 * minute
  return at % 9 === 4
    ? ['refusedAtExit', { carNo, carType: 3, remark: '黑名单车辆，请联系管理处', age }]
    : ['left', { carNo, carType: at % 3 ? 1 : 2, age }]
})

function firstEvents() {
  const [owing, other] = carPark.cars as [ParkedCar, ParkedCar]
  const paidFee = { parkingDuration: '1小时12分钟', parkFee: '10.00', payFee: '10.00', payType: 2 }
  return [
    newEvent('3001', events.held, { carNo: '粤C55555', carType: 6 }),
    newEvent('3001', events.entered, { ...other, stay: other, age: 5 * minute }),
    newEvent('3001', events.refusedAtEntry, {
      carNo: '粤C00013',
      carType: 3,
      remark: '黑名单',
      age: 18 * minute,
    }),
    newEvent('3002', events.owes, { ...owing, stay: owing, fee: exitFee(owing) }),
    newEvent('3002', events.paid, { carNo: '粤A77777', fee: paidFee, age: 6 * minute }),
    ...earlier.map(([kind, car]) => newEvent('3002', events[kind], car)),
    newEvent('3003', events.refusedAtEntry, { carNo: '粤C00013', remark: '车位已满' }),
    newEvent('3004', events.unknownAtExit, { carNo: '粤C88888', carNoType: 5 }),
  ]
}

export const laneEvents = createStore(() => ({ events: firstEvents() }))

/** Adds an event at a lane. */
export const report = (deviceId: string, kind: keyof typeof events, car: EventDetails) =>
  void laneEvents.events.unshift(newEvent(deviceId, events[kind], car))
