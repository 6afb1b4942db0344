import { uniEnvConfigParams } from '@/settings'

const two = (number: number) => String(number).padStart(2, '0')

/** The phone's local time as "YYYY-MM-DD HH:mm:ss". */
export function $getCurrentTime() {
  const now = new Date()
  const date = [now.getFullYear(), two(now.getMonth() + 1), two(now.getDate())].join('-')
  return `${date} ${[now.getHours(), now.getMinutes(), now.getSeconds()].map(two).join(':')}`
}

function dataText(data: unknown) {
  if (data === undefined) return ''
  if (typeof data === 'string') return data
  if (data instanceof Error) return data.stack ?? String(data)
  return JSON.stringify(data) ?? String(data)
}

function line(message: string, data: unknown, tag: string) {
  const text = dataText(data)
  return `【${$getCurrentTime()}${tag && ` ${tag}`}】${message}${text && `: ${text}`}`
}

export const $showLog = (message: string, data?: unknown, tag = '') => console.log(line(message, data, tag))

export const $showErrorLog = (message: string, data?: unknown, tag = '公共的错误打印') =>
  console.error(line(message, data, tag))

/** Logs in the framework's own format; `environment` 1 is development, any other production. */
export function log(message: string, data?: unknown, tag?: string, environment?: number) {
  const word = environment === undefined ? '' : environment === 1 ? '开发环境' : '生产环境'
  console.log(`【App${word}${tag ? `（${tag}）` : ''}】${message}: ${dataText(data)}`)
}

/** Logs only while the setting `isDebug` is on. */
export function debugLog(message: string, data?: unknown, tag?: string) {
  if (uniEnvConfigParams.isDebug) log(message, data, tag, 1)
}
