// Reservations of chargers.
import { chargingSite, forSite } from '@/common/chargingSite'
import { $getChargeStatusObjreservation } from '@/common/codeTables'
import type { Tag } from '@/components/RecordCard.vue'
import { textLines } from '@/common/format'
import { $t } from '@/locale'
import { $showToast, showPrompt } from '@/navigation'
import { readStored, store } from '@/platform/storage'
import { $getUserInfo, currentCommunity } from '@/records'
import { request, listOf, load, recoverIfLost } from '@/request'
import type { TakenPeriod } from './slots'

export interface Reservation {
  id: string
  devSn?: string
  deviceName?: string
  carNo?: string
  /** The parking space. */
  lot?: string
  userPhone?: string
  /** "YYYY-MM-DD HH:mm:ss" */
  startTime?: string
  endTime?: string
  /** 1 if the charger starts or stops by itself. */
  isAutoStart?: number
  isAutoStop?: number
  status?: number
  createTime?: string
  remark?: string
}

const [booked, cancelled] = [6, 7]
export const isCancelled = ({ status }: Reservation) => Number(status) === cancelled
export const reservationState = ({ status }: Reservation): Tag => ({
  text: $getChargeStatusObjreservation()[Number(status)],
  colour: Number(status) === booked ? 'green' : 'grey',
})
export const yesOrNo = (flag?: number | string | boolean) =>
  Number(flag) === 1 ? $t('yes', '是') : $t('no', '否')

/** Whose reservations a request is about: the user's own, or all of the site that the user operates. */
export type Side = 'own' | 'site'
const optionsFor = (side: Side) => (side === 'site' ? forSite() : {})
const communityOf = (side: Side) => (side === 'site' ? chargingSite() : currentCommunity())?.id ?? ''

export const fetchReservations = (side: Side, filter: { keywordSearch: string; status: string }) =>
  load<{ list: Reservation[]; totalCount?: number }>(
    side === 'site' ? '/chgApptRecord/app/listCommunity' : '/chgApptRecord/app/list',
    {
      ...filter,
      chargeStatus: '',
      endType: '',
      ...(side === 'site' && { communityId: communityOf(side) }),
    },
    { method: 'POST', ...optionsFor(side) },
  )
export const fetchReservation = (side: Side, id: string) =>
  load<Reservation | undefined>('/chgApptRecord/app/getById', { id }, optionsFor(side))

/** Names a reservation in questions and late messages. */
export const nameOf = ({ deviceName, devSn, startTime }: Omit<Reservation, 'id'>) =>
  textLines(deviceName || devSn, startTime)

/** Asks the user for the reason, and cancels the reservation. */
export function cancelReservation(side: Side, reservation: Reservation) {
  const { id } = reservation
  const reasonMissing = $t('input_cancel_reason', '请输入取消原因')
  return showPrompt({
    title: textLines($t('cancel_booking', '取消预约'), nameOf(reservation)),
    placeholder: reasonMissing,
    // In most languages, "Confirm" beside "Cancel" would leave open which of the two cancels the reservation.
    confirmText: $t('reservation.cancel-booking', '确认'),
    async send(remark) {
      if (!remark) return void $showToast(reasonMissing)
      const communityId = communityOf(side)
      return recoverIfLost(
        request(
          '/chgApptRecord/app/cancel',
          { remark, id, communityId },
          { method: 'POST', ...optionsFor(side) },
        ),
        async () => {
          const { data } = await fetchReservation(side, id)
          return !!data && isCancelled(data)
        },
      )
    },
  })
}

/** The periods in which a charger can't be reserved. */
export async function fetchTakenPeriods(side: Side, devSn: string) {
  const { data, ...answer } = await listOf(
    load<(TakenPeriod | { startTime: string; endTime: string })[]>(
      '/chgApptRecord/app/getCantApptTime',
      { devSn },
      { method: 'POST', ...optionsFor(side) },
    ),
  )
  const periods = data.map((period): TakenPeriod =>
    'length' in period ? period : [period.startTime, period.endTime],
  )
  return { ...answer, data: periods }
}

export interface ReservationInput {
  carNo: string
  lot: string
  userPhone: string
  isAutoStart: boolean
  isAutoStop: boolean
}

const key = 'appointmentChargingInfo'
const userId = () => String($getUserInfo()?.id ?? '')

/** What the current user entered last time. */
export function lastInput(): ReservationInput {
  const last = readStored<Record<string, unknown>>(key)
  const {
    carNo = '',
    lot = '',
    userPhone = '',
    isAutoStart,
    isAutoStop,
  } = last?.userId === userId() ? last : {}
  return {
    carNo: String(carNo),
    lot: String(lot),
    userPhone: String(userPhone),
    isAutoStart: isAutoStart === 1,
    isAutoStop: isAutoStop === 1,
  }
}

export async function reserve(
  side: Side,
  input: ReservationInput,
  charger: { devSn: string },
  startTime: string,
  endTime: string,
) {
  const fields = { ...input, isAutoStart: Number(input.isAutoStart), isAutoStop: Number(input.isAutoStop) }
  store(key, { ...fields, userId: userId() })
  return request(
    '/chgApptRecord/app/apply',
    { ...fields, ...charger, port: '01', startTime, endTime },
    { method: 'POST', ...optionsFor(side) },
  )
}
