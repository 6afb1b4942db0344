// The times at which a space can be booked. Days are "YYYY-MM-DD", times of day are "HH:mm".
import { countText, dayText, minuteText, momentOf, pattern, secondText } from '@/common/format'
import { weekdayOf } from '@/common/weekdays'
import { $t } from '@/locale'
import { minutesOf, type Period, type Span } from './venue'

export interface Slot {
  begin: string
  /** Undefined if the user chooses the duration, or the server sends no end. */
  end?: string
  isBookable: boolean
  type?: string
  title?: string
  discountRate?: Period['discountRate']
}

const timeOf = (date: Date) => pattern(date, 'HH:mm')

/** "今天" for today, otherwise the weekday. */
export const dayName = (day: string) => (day === dayText() ? $t('today', '今天') : weekdayOf(day))

/** Today and the next six days. */
export function comingDays() {
  const now = new Date()
  return Array.from({ length: 7 }, (_, at) =>
    dayText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + at)),
  )
}

const dayIn = (moment?: string | null) => /^\d{4}-\d\d-\d\d/.exec(moment ?? '')?.[0] ?? ''
const timeIn = (moment?: string | null) => /\d\d:\d\d/.exec(moment ?? '')?.[0] ?? ''

/** Every day on which a period begins or ends. */
export const daysOf = (periods: readonly Period[]) =>
  [...new Set(periods.flatMap(({ startTime, endTime }) => [dayIn(startTime), dayIn(endTime)]))]
    .filter(Boolean)
    .sort()

export const fixedSlots = (periods: readonly Period[], day: string): Slot[] =>
  periods
    .filter(({ startTime }) => startTime && dayIn(startTime) === day)
    .map(({ startTime, endTime, type, title, discountRate }) => ({
      begin: timeIn(startTime),
      end: timeIn(endTime),
      isBookable: type === 'ABLE',
      type,
      title,
      discountRate,
    }))
    .sort((one, other) => (one.begin < other.begin ? -1 : 1))

const halfHours = Array.from({ length: 48 }, (_, at) => {
  const hour = String(Math.floor(at / 2)).padStart(2, '0')
  return `${hour}:${at % 2 ? '30' : '00'}`
})

/** The slots of a space without fixed periods: the current time and every later half hour of the day. */
export function halfHourSlots(day: string, bookedTimes: readonly Span[]): Slot[] {
  const now = new Date()
  const starts =
    day === dayText(now) ? [timeOf(now), ...halfHours.filter((time) => time > timeOf(now))] : halfHours
  const isTaken = (moment: string) =>
    bookedTimes.some(({ startTime, endTime }) => startTime <= moment && moment < endTime)
  return starts.map((begin) => ({ begin, isBookable: !isTaken(`${day} ${begin}:00`) }))
}

/** The time that a slot books: all of it if it has a title, otherwise `minutes` from its start. */
export function spanToBook(day: string, { begin, end, title }: Slot, minutes: number): Span {
  const start = momentOf(`${day} ${begin}`)
  let finish = start + minutes * 60_000
  if (title && end) {
    const next = new Date(start)
    if (end <= begin) next.setDate(next.getDate() + 1)
    finish = momentOf(`${dayText(next)} ${end}`)
  }
  return { startTime: secondText(start), endTime: secondText(finish) }
}

/** Such as "共 2.0 小时", or 0.0 if no time is chosen yet. */
export const lengthText = (span?: Span) =>
  `${$t('comment_all', '')} ${countText(((span ? minutesOf(span) : 0) / 60).toFixed(1), 'hour', ` ${$t('hour', '小时')}`)}`

export const overlaps = (one: Span, other: Span) =>
  one.startTime < other.endTime && other.startTime < one.endTime

/** Such as "03-05 22:00~次日01:00", or "03-05 22:00~03-07 01:00". */
export function spanText({ startTime, endTime }: Span) {
  const next = new Date(momentOf(startTime))
  next.setDate(next.getDate() + 1)
  const last = dayIn(endTime)
  const day = last === dayText(next) ? $t('next_day', '次日') : `${last.slice(5)} `
  return `${startTime.slice(5, 16)}~${last === dayIn(startTime) ? '' : day}${timeIn(endTime)}`
}

export function slotState({ isBookable, type }: Slot) {
  if (isBookable) return $t('bookable', '可预约')
  if (type === 'NON_OPERATING') return $t('non_operating', '非营业')
  return type === 'NON_OPEN' ? $t('non_open', '未开放') : $t('fully_booked', '已约满')
}

/** Such as "80%". Servers send 0.8 or 80. */
export function badgeOf({ discountRate }: Slot) {
  if (discountRate === undefined || discountRate === null || discountRate === '') return
  const rate = Number(discountRate)
  if (rate === 0) return 'Extra'
  const percent = Math.round(rate > 0 && rate < 1 ? rate * 100 : rate)
  return percent > 0 ? `${percent}%` : undefined
}

/** The 24 hours that the bar of a day shows. Today's bar starts with the current hour. */
export function next24Hours(day: string) {
  const now = new Date()
  const first = day === dayText(now) ? now.getHours() : 0
  const [year, month, date] = day.split('-').map(Number) as [number, number, number]
  return Array.from({ length: 24 }, (_, at) => minuteText(new Date(year, month - 1, date, first + at)))
}

/** `moment` is "YYYY-MM-DD HH:mm". */
export const isBooked = (moment: string, bookedTimes?: readonly Span[] | null) =>
  bookedTimes?.some(
    ({ startTime, endTime }) => startTime?.slice(0, 16) <= moment && moment <= endTime?.slice(0, 16),
  )
