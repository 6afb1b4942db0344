import { forOperators, isSiteOperator } from '../chargingOperators.ts'
import { findCharger } from '../chargingSites.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Handlers } from '../reply.ts'
import { createStore, newId } from '../state.ts'
import { timeText } from '../time.ts'

interface Reservation {
  id: string
  userId: string
  communityId: string
  devSn: string
  deviceName: string
  carNo: string
  lot: string
  userPhone: string
  startTime: string
  endTime: string
  isAutoStart: number
  isAutoStop: number
  /** 6 booked, 7 cancelled, 8 over. */
  status: number
  createTime: string
  remark: string
}

const day = 86_400_000
/** A time of day, `days` from today. */
const on = (days: number, time: string) =>
  `${timeText(new Date(Date.now() + days * day)).slice(0, 10)} ${time}`

const reservation = (id: string, days: number, more: Partial<Reservation> = {}): Reservation => ({
  id,
  userId: '1001',
  communityId: '201',
  devSn: '501',
  deviceName: '东区01交流桩',
  carNo: '粤B12345',
  lot: 'B1-018',
  userPhone: '13800000001',
  startTime: on(days, '09:00:00'),
  endTime: on(days, '11:59:59'),
  isAutoStart: 1,
  isAutoStop: 0,
  status: 6,
  createTime: on(days - 1, '20:15:00'),
  remark: '',
  ...more,
})

const store = createStore(() => ({
  reservations: [
    reservation('7803', 2, { devSn: '502', deviceName: '东区02交流桩', userId: '1002' }),
    reservation('7802', -6, { status: 8 }),
    reservation('7801', -9, { status: 7, remark: '临时有事' }),
  ],
}))

const narrowed = (list: Reservation[], { keywordSearch = '', status = '' }: Record<string, string>) => {
  const found = list.filter(
    (row) => row.devSn.includes(keywordSearch) && (!status || String(row.status) === status),
  )
  return ok({ list: found, totalCount: found.length })
}
const visible = (user: Person, id?: string) =>
  store.reservations.find(
    (row) => row.id === id && (row.userId === user.id || isSiteOperator(user, row.communityId)),
  )
const isActive = ({ status, endTime }: Reservation) => status === 6 && endTime > timeText(new Date())

// Reservations of chargers.
export const reservations: Handlers = {
  '/chgApptRecord/app/list': ({ user, params }) =>
    narrowed(
      store.reservations.filter(({ userId }) => userId === user.id),
      params,
    ),
  '/chgApptRecord/app/listCommunity': forOperators(({ params }) =>
    narrowed(
      store.reservations.filter(({ communityId }) => communityId === params.communityId),
      params,
    ),
  ),
  '/chgApptRecord/app/getById'({ user, params }) {
    const found = visible(user, params.id)
    return found ? ok(found) : refuse('预约不存在')
  },
  '/chgApptRecord/app/getCantApptTime': ({ params }) =>
    ok(
      store.reservations
        .filter((row) => row.devSn === params.devSn && isActive(row))
        .map(({ startTime, endTime }) => ({ startTime, endTime })),
    ),
  '/chgApptRecord/app/apply'({ user, params }) {
    const { devSn = '', startTime = '', endTime = '', carNo = '', lot = '', userPhone = '' } = params
    const charger = findCharger(devSn)
    if (!charger) return refuse('充电设备不存在')
    if (!startTime || endTime <= startTime || endTime < timeText(new Date())) return refuse('预约时间不正确')
    const current = store.reservations.filter(isActive)
    if (current.some((row) => row.devSn === devSn && row.startTime <= endTime && startTime <= row.endTime))
      return refuse('该时间段已被预约')
    const runs = isSiteOperator(user, charger.communityId)
    if (!runs && current.some(({ userId }) => userId === user.id))
      return refuse('您已预约充电桩，请勿重复预约')
    store.reservations.unshift({
      id: newId(),
      userId: user.id,
      communityId: charger.communityId,
      devSn,
      deviceName: charger.name,
      carNo,
      lot,
      userPhone,
      startTime,
      endTime,
      isAutoStart: Number(params.isAutoStart),
      isAutoStop: Number(params.isAutoStop),
      status: 6,
      createTime: timeText(new Date()),
      remark: '',
    })
    return ok(undefined, '预约成功')
  },
  '/chgApptRecord/app/cancel'({ user, params: { id, remark = '' } }) {
    const found = visible(user, id)
    if (!found || !isActive(found)) return refuse('该预约不能取消')
    Object.assign(found, { status: 7, remark })
    return ok(undefined, '取消成功')
  },
  '/devDevice/app/getSnTicket': ({ params }) =>
    findCharger(params.devSn) ? ok({ snTicket: `sample-${params.devSn}` }) : refuse('设备不存在'),
}
