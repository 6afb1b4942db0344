// The opening hours of a station, and the price periods of a day. The server sends times as strings, some of them with
// a date or seconds.

const timeOfDay = (text?: string | null) => /\d\d:\d\d(:\d\d)?$/.exec(text ?? '')?.[0]
/** The "HH:mm" part of such a string. */
export const clock = (text: string) => timeOfDay(text)?.slice(0, 5) ?? ''

/** The server's records may have more fields, which are sent back unchanged. */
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

/** Copies the server's opening hours for editing. Missing times become the start or end of the day. */
export const readDays = (stored: readonly Partial<OpenDays>[] | null = []): OpenDays[] =>
  (stored ?? []).map((days) => ({
    ...days,
    weekDay: [...(days.weekDay ?? [])].sort(),
    timeSlots: (days.timeSlots ?? []).map((slot) => ({
      ...slot,
      startTime: timeOfDay(slot.startTime) ?? newSlot().startTime,
      endTime: timeOfDay(slot.endTime) ?? newSlot().endTime,
    })),
  }))

/** A part of the day with its price level. The times include a date, but only the time of day matters. */
export interface PricePeriod {
  /** "YYYY-MM-DD HH:mm" */
  startTime: string
  endTime: string
  /** Index of the price level. Each form has its own order of the levels. */
  index: number
}
