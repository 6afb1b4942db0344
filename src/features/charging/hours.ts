// When a station is open.
import type { Station } from './stations'

const days = ['周一', '周二', '周三', '周四', '周五', '周六', '周日']

/** "08:00", of a time of day or of a moment with its date. */
const clock = (time?: string | null) => (time?.includes('-') ? time.slice(11, 16) : time?.slice(0, 5)) ?? ''

/** Its days with their hours. An empty list means always, and none that nobody knows. */
export function hoursOf(entries: Station['tradeTimeDto'] | null) {
  if (entries?.length === 0) return [{ days: '周一至周日', slots: ['00:00 - 24:00'] }]
  return (entries ?? []).map(({ weekDay, timeSlots }) => ({
    days: (weekDay ?? []).map((day) => days[day]).join(', '),
    slots: (timeSlots ?? []).map(({ startTime, endTime }) => `${clock(startTime)} - ${clock(endTime)}`),
  }))
}
