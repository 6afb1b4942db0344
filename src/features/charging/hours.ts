// Opening hours of a station.
import type { Station } from './stations'

const days = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

// Returns "08:00" for "08:00:00" and for "2026-01-01 08:00:00".
const clock = (time?: string | null) => (time?.includes('-') ? time.slice(11, 16) : time?.slice(0, 5)) ?? ''

/** Opening hours by weekday. An empty list means always open; without a list, the hours are unknown. */
export function hoursOf(entries: Station['tradeTimeDto'] | null) {
  if (entries?.length === 0) return [{ days: '周一至周日', slots: ['00:00 - 24:00'] }]
  return (entries ?? []).map(({ weekDay, timeSlots }) => ({
    days: (weekDay ?? []).map((day) => days[day]).join(', '),
    slots: (timeSlots ?? []).map(({ startTime, endTime }) => `${clock(startTime)} - ${clock(endTime)}`),
  }))
}
