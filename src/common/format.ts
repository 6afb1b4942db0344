// Dates, durations, masked personal data, texts and records, written the same way on every page.
import { $t, currentLocale } from '@/locale'
import { mobilePrefix } from './typedNumbers'

const second = 1000
const minute = 60 * second
const hour = 60 * minute
const day = 24 * hour

/**
 * Writes the date by a pattern such as "yyyy-MM-dd HH:mm:ss": `h` counts to 12, `H` to 23, `q` is the quarter,
 * `S` the milliseconds, `EE` the weekday. Of each letter only the first run counts.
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
 * How long ago, such as "3分钟前" or "昨天"; from 30 days on, the date itself. The time is given as
 * "YYYY-MM-DD HH:mm:ss" or as a text of ten digits, the seconds since 1970.
 */
export function fromCurrentTime(time: string) {
  const isSeconds = time.length === 10 && !time.includes('-')
  // With "/" every phone reads the text as local time.
  const date = new Date(isSeconds ? Number(time) * second : time.replaceAll('-', '/'))
  const age = Math.abs(Date.now() - date.getTime())
  if (Number.isNaN(age)) return time

  const language = currentLocale()
  const ago = (length: number, unit: 'minute' | 'hour' | 'day', text: string) => {
    const count = Math.floor(age / length)
    if (language.startsWith('zh')) return count + text + $t('ago', '前')
    if (language.startsWith('en')) return `${count} ${text}${count > 1 ? 's' : ''} ${$t('ago', '前')}`
    return new Intl.RelativeTimeFormat(language).format(-count, unit)
  }
  if (age < minute) return $t('just_now', '刚刚')
  if (age < hour) return ago(minute, 'minute', $t('min', '分钟'))
  if (age < day) return ago(hour, 'hour', $t('hour', '小时'))
  if (age < 2 * day) return $t('yesterday', '昨天')
  if (age < 30 * day) return ago(day, 'day', $t('day', '天'))
  return isSeconds ? pattern(date, 'yyyy-MM-dd HH:mm:ss') : time
}

/** "20240301093000" as "2024-03-01 09:30:00"; nothing of a device that doesn't know the time. */
export function $formatTime(time?: string | null) {
  if (!time) return ''
  const date = [time.slice(0, 4), time.slice(4, 6), time.slice(6, 8)].join('-')
  return `${date} ${[time.slice(8, 10), time.slice(10, 12), time.slice(12, 14)].join(':')}`
}

/** The same, by the name that door devices' code knows it by. */
export const getFormatTimeStr = $formatTime

type SpanUnit = 'month' | 'day' | 'hour' | 'minute' | 'second'

/** A number of months, days … with the Chinese word for them, or as another language has it: "5 min". */
export function countText(count: number | string, unit: SpanUnit, chinese: string) {
  const language = currentLocale()
  if (language.startsWith('zh')) return count + chinese
  const unitDisplay = unit === 'month' ? 'long' : 'short'
  return new Intl.NumberFormat(language, { style: 'unit', unit, unitDisplay }).format(Number(count))
}

/** A duration in milliseconds as text, such as "1 天 2 时 30 秒 ". */
export function $getTimeDiffMillSec(duration: number) {
  const part = (length: number, unit: SpanUnit, chinese: string, whole = Infinity) => {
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

/** "1小时05分" of an hour and "05" minutes, in English "1 hr 5 min". */
export function spanText({ hour, minute, second }: Partial<Record<SpanUnit, number | string>>) {
  const parts = [
    hour && countText(hour, 'hour', $t('hour', '小时')),
    minute && countText(minute, 'minute', '分'),
    second !== undefined && countText(second, 'second', '秒'),
  ].filter(Boolean)
  return parts.join(currentLocale().startsWith('zh') ? '' : ' ')
}

/** Where something is, from the outside in, such as "枫林小区/3栋/1201". What isn't known is left out. */
export const placePath = (...names: (string | null | undefined)[]) => names.filter(Boolean).join('/')

/** What a question is about, line by line. What isn't known is left out. */
export const textLines = (...lines: (string | null | undefined)[]) => lines.filter(Boolean).join('\n')

/** Somebody's own words in a question: cut, so that they can't pass for the app's. */
export const cutText = (text?: string | null) =>
  text
    ?.trim()
    .replace(/\s+/g, ' ')
    .replace(/^(.{20}).+/u, '$1…')

/** A phone number among the app's own words; nothing of a sentence that somebody has given for one. */
export const phoneText = (phone?: string | null) => (/^[+\d*-]+$/.test(phone ?? '') ? phone : undefined)

/** Whether one of a row's texts has in it what the user seeks. While nothing is sought, rows without any show, too. */
export const isFound = (sought: string, ...texts: (string | null | undefined)[]) =>
  !sought || texts.some((text) => text?.includes(sought))

/** Masks an e-mail address or a mainland mobile number; any other value comes back as it is. */
export function $advancedDesensitize(value?: string | null) {
  if (!value) return ''
  const [, name, domain] = /^([^\s@]+)@([^\s@]+\.[^\s@]+)$/.exec(value) ?? []
  if (name && domain) return `${name.slice(0, 2)}***@${domain.slice(0, 3)}***.${domain.split('.').at(-1)}`
  return value.replace(/^(1[3-9]\d)\d{4}(\d{4})$/, '$1****$2')
}

export const $encryptionUtil = {
  /** A name of three or more characters as its first and last around one "*". */
  encryptName(name: string) {
    const characters = [...name]
    return characters.length < 3 ? name : `${characters[0]}*${characters.at(-1)}`
  },
  encryptCertNo: (number: string) => number.replace(/(\d{5})\d{9}(\d{3}[\dXx])/, '$1******$2'),
}

/** All digits of the text read as one number: "Android 6.0.1" gives 601. NaN without any. */
export const $parseFloat = (text: string) => parseInt(text.replace(/\D/g, ''), 10)

export const $strToHexCharCode = (text: string) =>
  Array.from({ length: text.length }, (_, at) => text.charCodeAt(at).toString(16)).join('')

/** The values of a link's query as they stand there, not decoded. */
export function $getURLParams(link: string): Record<string, string | undefined> {
  const pairs = link.split('?')[1]?.split('&') ?? []
  return Object.fromEntries(
    pairs.filter(Boolean).map((pair) => {
      const [name] = pair.split('=', 1)
      return [name, pair === name ? undefined : pair.slice(name!.length + 1)]
    }),
  )
}

/**
 * In a text whose markup is escaped an address goes on after "&amp;" and ends before "&lt;". Any other word is found
 * whole, without the first group: to look for an address from each letter of a very long one would hold up the phone.
 */
const webAddresses =
  /(https?:\/\/[\w-]+(\.[\w-]+)*|[\w-]+(\.[\w-]+)+)(\/(&amp;|&(?!(lt|gt|quot|#\d+);)|[\w\-./?%=])*)?|((?!https?:\/\/)[\w-])+/g

/** Wraps every web address of a text in the template, where "%url" stands for the address. */
export const $matchTalkURL = (text: string, template = "<a href='%url'>%url</a>") =>
  text.replace(webAddresses, (found, host?: string) =>
    host ? template.replaceAll('%url', () => found) : found,
  )

const phoneNumbers = new RegExp(`(${mobilePrefix}|0\\d{2}-)\\d{8}`, 'g')

/** "YYYY-MM-DD HH:mm" as the server wants it; any other text stays as it came. */
export const withSeconds = (moment: string) => (moment.length === 16 ? `${moment}:00` : moment)

/** Wraps every phone number of a text in the template, where "%phone" stands for the number. */
export const $matchPhone = (
  text: string,
  template = "<a href='tel:%phone' style='text-decoration: none !important;'>%phone</a>",
) => text.replace(phoneNumbers, (number) => template.replaceAll('%phone', number))

type WithNumber<Field extends string> = { [Name in Field]?: number }

/** For `sort`: orders records by a number that they hold, the highest first when `ascending` is false. */
export const $sortBy =
  <Field extends string>(field: Field, ascending = true) =>
  (one: WithNumber<Field>, other: WithNumber<Field>) => {
    const [a = -Infinity, b = -Infinity] = [one[field], other[field]]
    return a === b ? 0 : a < b === ascending ? -1 : 1
  }

/** True for an absent value and for a text of nothing but white space; 0, false and empty lists are values. */
export const $isEmpty = (value: unknown) =>
  value === undefined || value === null || (typeof value === 'string' && value.trim() === '')
