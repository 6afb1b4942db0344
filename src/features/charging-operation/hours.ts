// When a station is open, and when which price holds. The server keeps times of day as texts, some with a date before
// and seconds behind.

/** "HH:mm" of such a text. */
export const clock = (text?: string | null) => /(\d\d:\d\d)(:\d\d)?$/.exec(text ?? '')?.[1] ?? ''

/** What else the server keeps in these records goes back to it as it came. */
export interface OpenSlot {
  /** "HH:mm:ss" */
  startTime: string
  endTime: string
}
export interface OpenDays {
  /** 0 is Monday. */
  weekDay: number[]
  timeSlots: OpenSlot[]
}

export const weekDays = ['周一', '周二', '周三', '周四', '周五', '周六', '周日'].map((value, at) => ({
  key: String(at),
  value,
}))

export const newSlot = (): OpenSlot => ({ startTime: '00:00:00', endTime: '23:59:59' })
export const newDays = (): OpenDays => ({ weekDay: [], timeSlots: [newSlot()] })

const timeOfDay = (text: string | null | undefined, absent: string) =>
  /\d\d:\d\d(:\d\d)?$/.exec(text ?? '')?.[0] ?? absent

/** As the server sends them, ready to be changed. */
export const readDays = (read: readonly Partial<OpenDays>[] | null = []): OpenDays[] =>
  (read ?? []).map((days) => ({
    ...days,
    weekDay: [...(days.weekDay ?? [])].sort(),
    timeSlots: (days.timeSlots ?? []).map((slot) => ({
      ...slot,
      startTime: timeOfDay(slot.startTime, newSlot().startTime),
      endTime: timeOfDay(slot.endTime, newSlot().endTime),
    })),
  }))

/** A part of the day with its price. Only the time of day counts, though a date stands before it. */
export interface PricePeriod {
  /** "YYYY-MM-DD HH:mm" */
  startTime: string
  endTime: string
  /** Its place among the kinds of price, which each form orders in its own way. */
  index: number
}
