// The times at which a charger can be reserved. A slot is the text of its start, "YYYY-MM-DD HH:mm:ss", so slots are
// compared as texts.
import { pattern } from '@/common/format'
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
    pattern(new Date(now.getFullYear(), now.getMonth(), now.getDate() + at), 'yyyy-MM-dd'),
  )

/** Both ends belong to it. */
export type Taken = readonly [start: string, end: string]

export const isFree = (slot: string, taken: readonly Taken[], now = new Date()) =>
  slot >= pattern(now, 'yyyy-MM-dd HH:mm:ss') &&
  !taken.some(([start, end]) => start && end && start <= slot && slot <= end)

/** From the start of one slot to another; without an end, that one slot. */
export interface Choice {
  begin: string
  end?: string
}

/**
 * What a tap on a free slot makes of the choice: its begin, its end, or a new one. On one day nothing taken may lie
 * between the two.
 */
export function choose(choice: Choice | undefined, slot: string, taken: readonly Taken[]): Choice {
  if (!choice || choice.end) return { begin: slot }
  const [begin, end] = [choice.begin, slot].sort() as [string, string]
  const day = begin.slice(0, 10)
  const isBlocked =
    end.startsWith(day) && slotsOf(day).some((one) => begin < one && one < end && !isFree(one, taken))
  return isBlocked ? { begin: slot } : { begin, end }
}

/** A reservation ends with the hour of its last slot. */
export const endOf = ({ begin, end = begin }: Choice) => `${end.slice(0, 13)}:59:59`
