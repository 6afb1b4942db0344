// Formats dates, durations, personal data and other texts the same way on every page.
import { $t, currentLocale } from '@/locale'
import { decode } from '@/navigation'
import type { Place } from '@/platform/location'
import { mobilePrefix } from './typedNumbers'

const second = 1000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

/**
 * Formats a date by a pattern such as "yyyy-MM-dd HH:mm:ss". `h` is the hour from 1 to 12, `H` from 0 to 23, `q` the
 * quarter, `S` the milliseconds and `EE` the weekday. Only the first run of each letter is replaced.
 */
export function pattern(date: Date, format: string) {
  const numbers = {
    M: date.getMonth() + 1,
    d: date.getDate(),
    h: date.getHours() % 12 || 12,
    H: date.getHours(),
    m: date.getMinutes(),
    s: date.getSeconds(),
    q: Math.floor(date.getMonth() / 3) + 1,
  }
  let text = format
    .replace(/y+/, (run) => String(date.getFullYear()).slice(-run.length))
    .replace(/E+/, (run) => (['', '周'][run.length - 1] ?? '星期') + '日一二三四五六'[date.getDay()])
  for (const [letter, number] of Object.entries(numbers))
    text = text.replace(new RegExp(`${letter}+`), (run) =>
      run.length > 1 ? String(number).padStart(2, '0') : String(number),
    )
  return text.replace('S', String(date.getMilliseconds()))
}

/**
 * Reads one of the server's times, "YYYY-MM-DD HH:mm:ss" with or without the seconds, as local time in ms. A day alone
 * counts from its start. Returns NaN if there is no time.
 */
export const momentOf = (time?: string | null) =>
  // With "/" instead of "-", every phone reads the text as local time.
  new Date((time ?? '').replaceAll('-', '/')).getTime()

/**
 * Formats how long ago a time is, such as "3分钟前" or "昨天"; from 30 days on, returns the date. `time` is
 * "YYYY-MM-DD HH:mm:ss" or ten digits, the seconds since 1970.
 */
export function fromCurrentTime(time: string) {
  const isSeconds = time.length === 10 && !time.includes('-')
  const moment = isSeconds ? Number(time) * second : momentOf(time)
  const age = Math.abs(Date.now() - moment)
  if (Number.isNaN(age)) return time

  const ago = (length: number, text: string) => {
    const count = Math.floor(age / length)
    const unit = currentLocale().startsWith('en') ? ` ${text}${count > 1 ? 's' : ''} ` : text
    return count + unit + $t('ago', '前')
  }
  if (age < minute) return $t('just_now', '刚刚')
  if (age < hour) return ago(minute, $t('min', '分钟'))
  if (age < day) return ago(hour, $t('hour', '小时'))
  if (age < 2 * day) return $t('yesterday', '昨天')
  if (age < 30 * day) return ago(day, $t('day', '天'))
  return isSeconds ? pattern(new Date(moment), 'yyyy-MM-dd HH:mm:ss') : time
}

/** Formats "20240301093000" as "2024-03-01 09:30:00". Returns an empty text if the device doesn't know the time. */
export function $formatTime(time?: string | null) {
  if (!time) return ''
  const date = [time.slice(0, 4), time.slice(4, 6), time.slice(6, 8)].join('-')
  return `${date} ${[time.slice(8, 10), time.slice(10, 12), time.slice(12, 14)].join(':')}`
}

/** The same function, under the name that the code for door devices uses. */
export const getFormatTimeStr = $formatTime

type TimeUnit = 'month' | 'day' | 'hour' | 'minute' | 'second'

/** Adds the unit to a number: the given Chinese word, or that of another language, as in "5 min". */
export function countText(count: number | string, unit: TimeUnit, chinese: string) {
  const language = currentLocale()
  if (language.startsWith('zh')) return count + chinese
  const unitDisplay = unit === 'month' ? 'long' : 'short'
  return new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay }).format(Number(count))
}

/** Formats a duration in ms, such as "1 天 2 时 30 秒 ". */
export function $getTimeDiffMillSec(duration: number) {
  const part = (length: number, unit: TimeUnit, chinese: string, whole = Infinity) => {
    const count = Math.floor((duration % whole) / length)
    return count > 0 ? `${countText(count, unit, ` ${chinese}`)} ` : ''
  }
  const text =
    part(day, 'day', '天') +
    part(hour, 'hour', '时', day) +
    part(minute, 'minute', '分', hour) +
    part(second, 'second', '秒', minute)
  return text || `${countText(0, 'second', ' 秒')} `
}

/** Formats an hour and "05" minutes as "1小时05分", or in English as "1 hr 5 min". */
export function durationText({ hour, minute, second }: Partial<Record<TimeUnit, number | string>>) {
  const parts = [
    hour && countText(hour, 'hour', $t('hour', '小时')),
    minute && countText(minute, 'minute', '分'),
    second !== undefined && countText(second, 'second', '秒'),
  ].filter(Boolean)
  return parts.join(currentLocale().startsWith('zh') ? '' : ' ')
}

/** Joins the names of a place, the largest first, such as "枫林小区/3栋/1201". Leaves out missing ones. */
export const placePath = (...names: (string | null | undefined)[]) => names.filter(Boolean).join('/')

/** For a place without an address. */
export const coordinateText = ({ latitude, longitude }: Place) =>
  `${latitude.toFixed(5)} ${longitude.toFixed(5)}`

/** Joins the details that a dialog asks about, one per line. Leaves out missing ones. */
export const textLines = (...lines: (string | null | undefined)[]) => lines.filter(Boolean).join('\n')

/** Shortens other people's text in a dialog, so that it can't pass for the app's own words. */
export const cutText = (text?: string | null) =>
  text
    ?.trim()
    .replace(/\s+/g, ' ')
    .replace(/^(.{20}).+/u, '$1…')

/** A phone number to show in a dialog; `undefined` if someone has entered any other text for it. */
export const validPhone = (phone?: string | null) => (/^[+\d*-]+$/.test(phone ?? '') ? phone : undefined)

/**
 * Whether one of a row's texts contains the search text. If that is empty, all rows match. Phones may type full-width
 * digits.
 */
export const isFound = (sought: string, ...texts: (string | null | undefined)[]) =>
  !sought || texts.some((text) => text?.normalize('NFKC').includes(sought.normalize('NFKC')))

/** Masks an e-mail address or a mainland mobile number. Returns any other value unchanged. */
export function $advancedDesensitize(value?: string | null) {
  if (!value) return ''
  const [, name, domain] = /^([^\s@]+)@([^\s@]+\.[^\s@]+)$/.exec(value) ?? []
  if (name && domain) return `${name.slice(0, 2)}***@${domain.slice(0, 3)}***.${domain.split('.').at(-1)}`
  return value.replace(/^(1[3-9]\d)\d{4}(\d{4})$/, '$1****$2')
}

export const $encryptionUtil = {
  /** Keeps only the first and last character of a name of three or more, with one "*" between them. */
  encryptName(name: string) {
    const characters = [...name]
    return characters.length < 3 ? name : `${characters[0]}*${characters.at(-1)}`
  },
  encryptCertNo: (number: string) => number.replace(/(\d{5})\d{9}(\d{3}[\dXx])/, '$1******$2'),
}

/** Reads all digits of a text as one number: "Android 6.0.1" gives 601. Returns NaN if there are none. */
export const $parseFloat = (text: string) => parseInt(text.replace(/\D/g, ''), 10)

export const $strToHexCharCode = (text: string) =>
  Array.from({ length: text.length }, (_, at) => text.charCodeAt(at).toString(16)).join('')

/** The values in a link's query, not decoded. */
export function $getURLParams(link: string): Record<string, string | undefined> {
  const pairs = link.split('?')[1]?.split('&') ?? []
  return Object.fromEntries(
    pairs.filter(Boolean).map((pair) => {
      const [name] = pair.split('=', 1)
      return [name, pair === name ? undefined : pair.slice(name!.length + 1)]
    }),
  )
}

/** The values in the link of a scanned code, which some apps pass on encoded. */
export const valuesInScannedLink = (link = '') => $getURLParams(link.includes('?') ? link : decode(link))

/**
 * The number in a scanned code, such as a charger's serial: either decimal, or as devices store it, in hexadecimal. Then
 * it has up to three bytes, the lowest first, followed by a checksum byte and often a "/". Returns `undefined` for
 * anything else.
 */
export function numberInScannedCode(code = ''): string | undefined {
  // With a line break at its end, a decimal number would be read as hexadecimal, and name something else.
  const text = code.trim()
  if (/^\d+$/.test(text)) return text
  const digits = text.split('/')[0]!.slice(0, 8).slice(0, -2)
  if (!/^[\da-f]+$/i.test(digits)) return
  const bytes = digits.match(/..?/g)!.map((byte) => byte.padStart(2, '0'))
  return String(parseInt(bytes.reverse().join(''), 16))
}

/**
 * For text whose markup is escaped: an address continues after "&amp;" but ends before "&lt;". The last alternative
 * matches other words as a whole: to look for an address from each letter of a very long word would block the phone.
 */
const webAddresses =
  /(https?:\/\/[\w-]+(\.[\w-]+)*|[\w-]+(\.[\w-]+)+)(\/(&amp;|&(?!(lt|gt|quot|#\d+);)|[\w\-./?%=])*)?|((?!https?:\/\/)[\w-])+/g

/** Replaces every web address in a text by the template, in which "%url" stands for the address. */
export const $matchTalkURL = (text: string, template = "<a href='%url'>%url</a>") =>
  text.replace(webAddresses, (found, host?: string) =>
    host ? template.replaceAll('%url', () => found) : found,
  )

const phoneNumbers = new RegExp(`(${mobilePrefix}|0\\d{2}-)\\d{8}`, 'g')

/** Formats a time, by default now, as "YYYY-MM-DD". */
export const dayText = (time: Date | number = Date.now()) => pattern(new Date(time), 'yyyy-MM-dd')

/** Formats a time, by default now, as "YYYY-MM-DD HH:mm". */
export const minuteText = (time: Date | number = Date.now()) => pattern(new Date(time), 'yyyy-MM-dd HH:mm')

/** Formats a time, by default now, as "YYYY-MM-DD HH:mm:ss". */
export const secondText = (time: Date | number = Date.now()) => pattern(new Date(time), 'yyyy-MM-dd HH:mm:ss')

/** Adds the seconds that the server expects to "YYYY-MM-DD HH:mm". Returns any other text unchanged. */
export const withSeconds = (moment: string) => (moment.length === 16 ? `${moment}:00` : moment)

/** Replaces every phone number in a text by the template, in which "%phone" stands for the number. */
export const $matchPhone = (
  text: string,
  template = "<a href='tel:%phone' style='text-decoration: none !important;'>%phone</a>",
) => text.replace(phoneNumbers, (number) => template.replaceAll('%phone', number))

type WithNumber<Field extends string> = { [Name in Field]?: number }

/** For `sort`: orders records by a numeric field, the highest first if `ascending` is false. */
export const $sortBy =
  <Field extends string>(field: Field, ascending = true) =>
  (one: WithNumber<Field>, other: WithNumber<Field>) => {
    const [a = -Infinity, b = -Infinity] = [one[field], other[field]]
    return a === b ? 0 : a < b === ascending ? -1 : 1
  }

/** For `sort`: the nearest door or device first. */
export const byStrongestSignal = $sortBy('RSSI', false)

/** The `RSSI` of a door that the scan didn't find. */
export const outOfRange = -1000000

/** Whether a switch from the server is on. Some servers send its number as text. */
export const isOne = (value: unknown) => Number(value) === 1

/** True for null, undefined and blank texts. 0, false and empty lists count as values. */
export const $isEmpty = (value: unknown) =>
  value === undefined || value === null || (typeof value === 'string' && value.trim() === '')
