// Runs operations on a device: the checks before, the loading indicator meanwhile, the texts after.
import { $t } from '@/locale'
import { $showLoading, $showToast, markPage } from '@/navigation'
import {
  bluetoothPlugin,
  errorCodes,
  type Device,
  type DeviceMethods,
  type PluginAnswer,
} from '@/platform/makerPlugins'
import { keepScreenOn } from '@/platform/screen'
import { bluetoothFailure, mayReachDevices } from './readiness'

/** A text's key with its Chinese fallback, or one text for all languages. */
export type Text = readonly [key: string, fallback: string] | string
export const notSupported: Text = ['bt_error_code12', '功能不支持']
export const textOf = (text: Text) => (typeof text === 'string' ? text : $t(...text))

export interface OperationOptions {
  /** Shown while the operation runs. An empty text still shows the loading indicator. */
  busy?: Text
  success?: Text | false
  timeout?: Text
  /** Without it, the caller tells the user of failures. */
  failure?: Text
  unsupported?: Text
  /** Joins the failure's text and the meaning of its code. */
  wording?: Wording
  /** Returns the answer even if the operation failed. */
  returnFailures?: boolean
  /** For operations that answer several times: whether this answer is the last one. */
  isLast?: (answer: PluginAnswer) => boolean
  isSuccess?: (code: number) => boolean
  /** The operation takes minutes, during which the device may not answer. */
  isLong?: boolean
  /** Doesn't ask the user to switch Bluetooth on or to let the app see nearby devices. */
  withoutBluetoothPrompts?: boolean
}

type Wording = (failure: string, meaning: string, code: number) => string

const meaningOrFailure: Wording = (failure, meaning, code) => meaning || `${failure}(${code})`
export const meaningAndFailure: Wording = (failure, meaning, code) => `${meaning}${failure}(${code})`

/** The text that explains a device's code, or an empty one. */
export const meaningOf = (code: number) => $t(`bt_error_code${code}`, '')

export const failureText = (failure: Text, code: number, wording = meaningOrFailure) =>
  wording(textOf(failure), meaningOf(code), code)

/**
 * Returns a function that puts the device's name before a text, if the user has left the page by then. The serial tells
 * devices of one name apart: each building may have its "大堂".
 */
export function markDevice({ devName, devSn }: Device) {
  const isHere = markPage()
  const name = [devName, devSn].filter(Boolean).join(' ')
  return (text: string) => (text && name && !isHere() ? `${name} - ${text}` : text)
}

/** Returns the device's answer; `undefined` if the operation failed and the user has been told. */
export async function operate<Name extends keyof DeviceMethods>(
  method: Name,
  args: Parameters<DeviceMethods[Name]>,
  options: OperationOptions,
): Promise<PluginAnswer<ReturnType<DeviceMethods[Name]>> | undefined> {
  const { busy, success, timeout, failure, unsupported, returnFailures, isLast = () => true } = options
  const withDeviceName = markDevice(args[0] as Device)
  if (await bluetoothFailure(!options.withoutBluetoothPrompts)) return
  if (!(await bluetoothPlugin.offers(method))) {
    if (unsupported) $showToast(textOf(unsupported))
    return
  }
  if (!options.withoutBluetoothPrompts && !(await mayReachDevices())) return

  const endLoading = busy === undefined ? undefined : $showLoading(textOf(busy))
  // The operation breaks off if the phone goes to sleep.
  const screenLock = options.isLong ? keepScreenOn() : undefined
  const answer = (await bluetoothPlugin
    .follow(method, args, isLast, options.isLong ? 600000 : undefined)
    .finally(() => {
      endLoading?.()
      void screenLock?.then((release) => release())
    }))!

  const { errorCode } = answer
  const succeeded = options.isSuccess?.(errorCode) ?? errorCode === 0
  const tell = (text: string) => $showToast(withDeviceName(text))
  if (succeeded) {
    if (success) tell(textOf(success))
  } else if (errorCode === errorCodes.timedOut && timeout) tell(textOf(timeout))
  else if (failure) tell(failureText(failure, errorCode, options.wording))
  return succeeded || returnFailures ? answer : undefined
}
