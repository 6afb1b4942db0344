// Names and formats for the parts of a date, in the user's language.
import { currentLocale } from '@/locale'

/** Always uses Gregorian years, like the stored values, even in countries with their own calendar. */
const language = () => `${currentLocale().replace('_', '-')}-u-ca-gregory`

type Field = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second'

/** Two-digit numbers for a wheel: "00", "01" … */
export const numbers = (count: number, from = 0) =>
  Array.from({ length: count }, (_, at) => String(from + at).padStart(2, '0'))

/** Empty before Chromium 99, which lacks these names. */
export function fieldName(field: Field) {
  try {
    return new Intl.DisplayNames(language(), { type: 'dateTimeField' }).of(field) ?? ''
  } catch {
    return ''
  }
}

/** For example "last month" or "next year". */
export const stepName = (count: number, unit: 'month' | 'year') =>
  new Intl.RelativeTimeFormat(language(), { numeric: 'auto' }).format(count, unit)

export const monthName = (date: Date) =>
  date.toLocaleDateString(language(), { year: 'numeric', month: 'long' })

/** For example "3月" or "Mar" for "03". */
export const shortMonth = (month: string) =>
  new Date(2023, Number(month) - 1).toLocaleDateString(language(), { month: 'short' })

export const longDate = (date: Date) => date.toLocaleDateString(language(), { dateStyle: 'full' })

/** Starts with Sunday. */
export const weekdayNames = () =>
  Array.from({ length: 7 }, (_, day) =>
    new Date(2023, 0, 1 + day).toLocaleDateString(language(), { weekday: 'short' }),
  )

/** The day of the month in the Chinese lunar calendar. */
export const lunarDay = (date: Date) =>
  new Intl.DateTimeFormat('zh-CN-u-ca-chinese', { dateStyle: 'long' })
    .formatToParts(date)
    .find(({ type }) => type === 'day')?.value
