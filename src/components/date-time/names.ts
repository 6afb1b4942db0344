// What the parts of a date are called in the user's language, and how they are written.
import { currentLocale } from '@/locale'

/** With the years of the values, also where a country counts its own. */
const language = () => `${currentLocale().replace('_', '-')}-u-ca-gregory`

type Field = 'year' | 'month' | 'day' | 'hour' | 'minute' | 'second'

/** The numbers of a wheel: "00", "01" … */
export const numbers = (count: number, from = 0) =>
  Array.from({ length: count }, (_, at) => String(from + at).padStart(2, '0'))

/** Nothing before Chromium 99, which doesn't know these names. */
export function fieldName(field: Field) {
  try {
    return new Intl.DisplayNames(language(), { type: 'dateTimeField' }).of(field) ?? ''
  } catch {
    return ''
  }
}

/** "Last month", "next year". */
export const stepName = (count: number, unit: 'month' | 'year') =>
  new Intl.RelativeTimeFormat(language(), { numeric: 'auto' }).format(count, unit)

export const monthName = (date: Date) =>
  date.toLocaleDateString(language(), { year: 'numeric', month: 'long' })

/** "3月", "Mar", of "03". */
export const shortMonth = (month: string) =>
  new Date(2023, Number(month) - 1).toLocaleDateString(language(), { month: 'short' })

export const dayName = (date: Date) => date.toLocaleDateString(language(), { dateStyle: 'full' })

/** From Sunday on. */
export const weekdayNames = () =>
  Array.from({ length: 7 }, (_, day) =>
    new Date(2023, 0, 1 + day).toLocaleDateString(language(), { weekday: 'short' }),
  )

/** The day of the month in the lunar calendar. */
export const lunarDay = (date: Date) =>
  new Intl.DateTimeFormat('zh-CN-u-ca-chinese', { dateStyle: 'long' })
    .formatToParts(date)
    .find(({ type }) => type === 'day')?.value
