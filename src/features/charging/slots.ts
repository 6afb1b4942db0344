// The time slots in which a charger can be reserved. A slot is its start as "YYYY-MM-DD HH:mm:ss", so slots can be
// compared as strings.
import { dayText, secondText } from '@/common/format'
import { weekdayNames } from '@/components/date-time/names'

const slotMinutes = 20
const slotsPerDay = 71
const daysAhead = 7

const two = (number: number) => String(number).padStart(2, '0')
const times = Array.from({ length: slotsPerDay }, (_, at) => {
  const minutes = at * slotMinutes
  return `${two(Math.floor(minutes / 60))}:${two(minutes % 60)}:00`
})

export const weekday = (date: string) => weekdayNames()[new Date(`${date.slice(0, 10)}T00:00`).getDay()]!
export const slotsOf = (date: string) => times.map((time) => `${date} ${time}`)
export const nextDays = (now = new Date()) =>
  Array.from({ length: daysAhead }, (_, at) =>
    dayText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + at)),
  )

/** A period that can't be reserved, including both ends. */
export type TakenPeriod = readonly [start: string, end: string]

export const isFree = (slot: string, takenPeriods: readonly TakenPeriod[], now = new Date()) =>
  slot >= secondText(now) &&
  !takenPeriods.some(([start, end]) => start && end && start <= slot && slot <= end)

/** The first and the last slot that the user has chosen. Without `end`, it is only one. */
export interface Choice {
  begin: string
  end?: string
}

/**
 * Returns the choice after the user has tapped a free slot. The slot completes the choice or begins a new one. If both
 * ends are on the same day, all slots between them must be free.
 */
export function choose(
  choice: Choice | undefined,
  slot: string,
  takenPeriods: readonly TakenPeriod[],
): Choice {
  if (!choice || choice.end) return { begin: slot }
  const [begin, end] = [choice.begin, slot].sort() as [string, string]
  const day = begin.slice(0, 10)
  const isBlocked =
    end.startsWith(day) && slotsOf(day).some((one) => begin < one && one < end && !isFree(one, takenPeriods))
  return isBlocked ? { begin: slot } : { begin, end }
}

/** A reservation lasts until the end of the hour in which its last slot begins. */
export const reservationEnd = ({ begin, end = begin }: Choice) => `${end.slice(0, 13)}:59:59`
