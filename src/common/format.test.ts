import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setLocale } from '@/locale'
import {
  $advancedDesensitize,
  $encryptionUtil,
  $formatTime,
  $getTimeDiffMillSec,
  $getURLParams,
  $isEmpty,
  $matchPhone,
  $matchTalkURL,
  $sortBy,
  fromCurrentTime,
  isFound,
  numberInScannedCode,
  pattern,
  durationText,
} from './format'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 2, 10, 12, 0, 0) }))
afterEach(() => void vi.useRealTimers())

test.each([
  [new Date(2024, 0, 3, 0, 5, 9), 'yyyy-MM-dd hh:mm:ss', '2024-01-03 12:05:09'],
  [new Date(2024, 0, 3, 0, 5, 9), 'yyyy-MM-dd HH:mm:ss', '2024-01-03 00:05:09'],
  [new Date(2024, 0, 7, 15, 0, 0, 7), 'yy年M月d日 EEE EE h:m S q', '24年1月7日 星期日 EE 3:0 7 1'],
])('writes %s as %s', (date, format, text) => {
  expect(pattern(date, format)).toBe(text)
})

test('tells how long ago something happened', async () => {
  await setLocale('zh-CN')
  const seconds = String(Date.now() / 1000 - 3 * 3600)
  const texts = {
    '2024-03-10 12:00:30': '刚刚',
    '2024-03-10 11:57:10': '2分钟前',
    [seconds]: '3小时前',
    '2024-03-09 11:00:00': '昨天',
    '2024-03-07 11:00:00': '3天前',
    '2024-01-01 08:00:00': '2024-01-01 08:00:00',
    '1704067200': pattern(new Date(1704067200000), 'yyyy-MM-dd HH:mm:ss'),
    'not a time': 'not a time',
  }
  for (const [time, text] of Object.entries(texts)) expect(fromCurrentTime(time)).toBe(text)

  await setLocale('en-US')
  expect(fromCurrentTime('2024-03-10 11:58:30')).toBe('1 min ago')
  expect(fromCurrentTime('2024-03-10 11:57:30')).toBe('2 mins ago')
  await setLocale('de-DE')
  expect(fromCurrentTime('2024-03-07 11:00:00')).toBe('3 Tage her')
  // If the app doesn't support a language, all texts are in Chinese.
  await setLocale('nl-NL')
  expect(fromCurrentTime('2024-03-07 11:00:00')).toBe('3天前')
})

test.each([
  ['zh-CN', '1小时05分0秒', '1 时 5 分 '],
  ['en-US', '1 hr 5 min 0 sec', '1 hr 5 min '],
])('writes a duration in the language %s', async (language, duration, rounded) => {
  await setLocale(language)
  expect(durationText({ hour: 1, minute: '05', second: 0 })).toBe(duration)
  expect($getTimeDiffMillSec(3_900_000)).toBe(rounded)
  await setLocale('zh-CN')
})

test.each([
  [0, '0 秒 '],
  [3_600_000, '1 时 '],
  [90_061_000, '1 天 1 时 1 分 1 秒 '],
])('writes %i ms as %s', (duration, text) => {
  expect($getTimeDiffMillSec(duration)).toBe(text)
})

test('reads a compact date and time', () => {
  expect($formatTime('20240301093000')).toBe('2024-03-01 09:30:00')
  expect($formatTime('20240301')).toBe('2024-03-01 ::')
  expect([$formatTime(null), $formatTime(undefined)]).toEqual(['', ''])
})

test.each([
  ['13800000001', '138****0001'],
  ['1380000000', '1380000000'],
  ['xiaoyu@mail.hestrel.example', 'xi***@mai***.example'],
  [undefined, ''],
  [null, ''],
])('masks the account %s', (value, masked) => {
  expect($advancedDesensitize(value)).toBe(masked)
})

test('masks names and certificate numbers', () => {
  const { encryptName, encryptCertNo } = $encryptionUtil
  expect(['王强', '陈晓雨', '欧阳晓雨'].map(encryptName)).toEqual(['王强', '陈*雨', '欧*雨'])
  expect(encryptCertNo('440301199001011234')).toBe('44030******1234')
  expect(encryptCertNo('44030119900101123X')).toBe('44030******123X')
})

test('reads the query of a link, including Base64 values', () => {
  expect($getURLParams('https://a.example/d?sn=MTIzNA==&a=1&b')).toEqual({
    sn: 'MTIzNA==',
    a: '1',
    b: undefined,
  })
  expect($getURLParams('https://a.example/d')).toEqual({})
})

test('turns web addresses and phone numbers in a text into links', () => {
  expect($matchTalkURL('见 https://a.example/x?a=1&b=2，谢谢', '[%url|%url]')).toBe(
    '见 [https://a.example/x?a=1&b=2|https://a.example/x?a=1&b=2]，谢谢',
  )
  expect($matchTalkURL('a.example/?a=1&amp;b=2&lt;', '[%url]')).toBe('[a.example/?a=1&amp;b=2]&lt;')
  expect($matchTalkURL('https://a.example/x is good', '[%url]')).toBe('[https://a.example/x] is good')
  expect($matchTalkURL('方案2https://a.example', '[%url]')).toBe('方案2[https://a.example]')
  expect($matchPhone('电话13800000001或075-50000000', '[%phone]')).toBe('电话[13800000001]或[075-50000000]')
})

test('searches a very long word for links without slowing down', () => {
  const word = 'a'.repeat(200_000)
  expect($matchTalkURL(word) === word).toBe(true)
}, 10_000)

test('sorts doors by signal, the strongest first and those without a signal last', () => {
  const doors = [{ RSSI: -80 }, {}, { RSSI: -40 }, { RSSI: -60 }]
  expect(doors.sort($sortBy('RSSI', false)).map(({ RSSI }) => RSSI)).toEqual([-40, -60, -80, undefined])
})

test('missing values and blank texts count as empty, but 0 and false don’t', () => {
  expect([undefined, null, '', ' \n'].every($isEmpty)).toBe(true)
  expect([0, false, [], 'a'].some($isEmpty)).toBe(false)
})

test.each([
  ['', [null], true],
  ['东', [null, '小区东门'], true],
  ['东', [undefined, '西门'], false],
  ['１８０２', ['1802'], true],
])('a search for "%s" finds %j: %s', (sought, texts, shows) => expect(isFound(sought, ...texts)).toBe(shows))

test.each([
  ['1024', '1024'],
  ['1024\n', '1024'],
  ['1024/x', '16'],
  ['E8030000', '1000'],
  ['5F000000/x', '95'],
  ['2A0000FF', '42'],
  ['2A0000', '42'],
  ['abcde', '3243'],
  ['ab', undefined],
  ['', undefined],
  ['venue-12', undefined],
])('the scanned code “%s” contains the number %s', (code, number) => {
  expect(numberInScannedCode(code)).toBe(number)
})
