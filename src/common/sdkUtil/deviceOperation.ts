// What all operations on a device have in common: the checks before, the indicator meanwhile, the texts after.
import { $t } from '@/locale'
import { $showLoading, $showToast, markPage } from '@/navigation'
import { bluetoothPlugin, type Device, type DeviceMethods, type PluginAnswer } from '@/platform/makerPlugins'
import { keepScreenOn } from '@/platform/screen'
import { markUser } from '@/records'
import { bluetoothFailure, mayReachDevices } from './readiness'

/** A key of the text tables with the Chinese text for languages without it, or the same text in all languages. */
export type Text = readonly [key: string, fallback: string] | string
export const notSupported: Text = ['bt_error_code12', '功能不支持']
export const textOf = (text: Text) => (typeof text === 'string' ? text : $t(...text))

export interface Course {
  /** Shown while the operation runs, the empty text too. */
  busy?: Text
  success?: Text | false
  timeout?: Text
  /** Without it failures are left to the caller. */
  failure?: Text
  missing?: Text
  /** How the failure and what the tables say of its code stand together. */
  wording?: Wording
  /** The caller hears of failures too. */
  givesFailures?: boolean
  /** Answers that are more than one: false for all but the last. */
  isLast?: (answer: PluginAnswer) => boolean
  isSuccess?: (code: number) => boolean
  /** It takes minutes, during which the device may say nothing. */
  isLong?: boolean
  /** It has put a key into a lock, or taken one out: somebody must hear of that, whoever is signed in by then. */
  movesKeys?: boolean
  /** The user isn't asked to switch Bluetooth on or to let the app see nearby devices. */
  isQuiet?: boolean
}

const timedOut = 48

type Wording = (failure: string, meaning: string, code: number) => string

const meaningOr: Wording = (failure, meaning, code) => meaning || `${failure}(${code})`
export const meaningAnd: Wording = (failure, meaning, code) => `${meaning}${failure}(${code})`

export const failureText = (failure: Text, code: number, wording = meaningOr) =>
  wording(textOf(failure), $t(`bt_error_code${code}`, ''), code)

/**
 * For what is told of a device once it has answered: who has gone on meanwhile, perhaps to the next device, also reads
 * which one it was.
 */
export function markDevice({ devName, devSn }: Device) {
  const isHere = markPage()
  const name = devName || devSn
  return (text: string) => (text && name && !isHere() ? `${name} - ${text}` : text)
}

/**
 * The device's answer when it succeeded; else nothing, and the user has been told. Once they have signed out it is
 * nobody's: there is no answer then.
 */
export async function operate<Name extends keyof DeviceMethods>(
  method: Name,
  args: Parameters<DeviceMethods[Name]>,
  course: Course,
): Promise<PluginAnswer<ReturnType<DeviceMethods[Name]>> | undefined> {
  const { busy, success, timeout, failure, missing, givesFailures, isLast = () => true } = course
  const isSameUser = markUser()
  const named = markDevice(args[0] as Device)
  if (await bluetoothFailure(!course.isQuiet)) return
  if (!(await bluetoothPlugin.offers(method))) {
    if (missing) $showToast(textOf(missing))
    return
  }
  if (!course.isQuiet && !(await mayReachDevices())) return

  const endLoading = busy === undefined ? undefined : $showLoading(textOf(busy))
  // A phone that falls asleep breaks it off.
  const released = course.isLong ? keepScreenOn() : undefined
  const answer = (await bluetoothPlugin
    .follow(method, args, isLast, course.isLong ? 600000 : undefined)
    .finally(() => {
      endLoading?.()
      void released?.then((release) => release())
    }))!

  if (!isSameUser() && !course.movesKeys) return
  const { errorCode } = answer
  const succeeded = course.isSuccess?.(errorCode) ?? errorCode === 0
  const tell = (text: string) => isSameUser() && $showToast(named(text))
  if (succeeded) {
    if (success) tell(textOf(success))
  } else if (errorCode === timedOut && timeout) tell(textOf(timeout))
  else if (failure) tell(failureText(failure, errorCode, course.wording))
  return succeeded || givesFailures ? answer : undefined
}
