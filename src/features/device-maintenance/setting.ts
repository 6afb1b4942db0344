// Settings that the app writes into a device over Bluetooth and, where the server keeps a copy, tells it once the
// device has taken them.
import { reactive, ref } from 'vue'
import type { CodeTable } from '@/common/codeTables'
import { $onfire } from '@/common/onfire'
import { markDevice } from '@/common/sdkUtil/deviceOperation'
import { useSubmit } from '@/components'
import { $t } from '@/locale'
import { $showToast, onPullDownRefresh, whileLoading } from '@/navigation'
import { bluetoothPlugin, type DeviceMethods, type PluginAnswer } from '@/platform/makerPlugins'
import { markUser } from '@/records'
import type { Answer } from '@/request'
import { fetchSettings, storeSettings, type DeviceRecord, type StoredSettings } from './device'

type Method = keyof DeviceMethods

const results: Record<number, () => string> = {
  0: () => $t('bt_error_code0', '操作成功'),
  12: () => $t('bt_error_code12', '功能不支持'),
  48: () => $t('bt_error_code48', '连接超时'),
}
const missing = { errorCode: 12, data: undefined }
const failed = { errorCode: -10000, data: undefined }

/** Their devices say themselves why they refuse. */
const explained: Method[] = [
  'getNBParamInfo',
  'setNBUnicomPlatformParams',
  'getNBUnicomPlatfromParams',
  'getCpuCardkey',
]

/**
 * The device's answer when it did what was asked, else nothing. The user is told which: done, no answer in time, not
 * supported or failed. Who has signed in meanwhile has nothing to do with it.
 */
export async function askDevice<Name extends Method>(
  method: Name,
  ...args: Parameters<DeviceMethods[Name]>
): Promise<PluginAnswer<ReturnType<DeviceMethods[Name]>> | undefined> {
  const isSameUser = markUser()
  const named = markDevice(args[0] as DeviceRecord)
  const asking = bluetoothPlugin.ask(method, args).catch(() => failed)
  const answer: PluginAnswer = (await whileLoading<PluginAnswer | undefined>(asking)) ?? missing
  if (!isSameUser()) return
  const { errorCode, errorMsg } = answer
  const reason = errorCode !== 0 && errorCode !== 48 && explained.includes(method) && errorMsg
  $showToast(named(reason || (results[errorCode]?.() ?? $t('bt_error_code-10000', '操作失败'))))
  if (errorCode === 0) return answer as PluginAnswer<ReturnType<DeviceMethods[Name]>>
}

interface Writing {
  checks?: () => [holds: unknown, message: string][]
  /** The question that the user must say yes to first. */
  asks?: string
  /** Asks the device, which has the user told how it went. */
  write: () => Promise<PluginAnswer | undefined>
  /** What the device's record holds from now on: the next form begins with that. */
  taken?: () => Pick<DeviceRecord, 'devSn'> & Partial<DeviceRecord>
  /** Tells the server what the device has taken. */
  store?: () => Promise<Answer>
}

/** A form, or a button, whose content goes to a device and, once that has taken it, to the server. */
export const useWriting = ({ write, taken, store, ...submission }: Writing) =>
  useSubmit({
    ...submission,
    async send() {
      const answer = await write()
      if (answer?.errorCode !== 0) return
      if (taken) $onfire.fire('EventDevInfoChange', taken())
      return store?.()
    },
  })

/** What the form holds: codes and texts. */
export type Choice = Partial<Record<string, string>>

export interface SettingField {
  name: string
  label: string
  /** Texts by code; without them the field takes a text. */
  options?: CodeTable
  placeholder?: string
  maxlength?: number
}

/** What makes one setting differ from the others. */
export interface Setting<Read extends Method = Method> {
  title: () => string
  /** What the form begins with. */
  start: Choice
  /** Those that a choice calls for. */
  fields: (choice: Choice) => SettingField[]
  /** Keeps the choice consistent when the user has changed the field of that name. */
  adjust?: (choice: Choice, changed: string) => void
  /** What the server has stored, without what it doesn't know. */
  ofServer: (stored: StoredSettings) => Choice
  read: Read
  ofDevice: (data: ReturnType<DeviceMethods[Read]>) => Choice
  /** Gives nothing when the device hasn't taken it; the user then knows why. */
  write: (device: DeviceRecord, choice: Choice) => Promise<unknown>
  toServer: (choice: Choice) => StoredSettings
  /** What else the page offers. */
  others?: () => { text: string; run: (device: DeviceRecord) => Promise<Answer | undefined> }[]
}

/**
 * The form of a setting. It begins with what the server has stored and then, where the device answers, with what that
 * says; what the user has chosen meanwhile stays.
 */
export function useSetting(device: DeviceRecord, setting: Setting) {
  const choice = reactive({ ...setting.start })
  /** Nothing until the server has answered. */
  const stored = ref<Choice>()
  let isUntouched = true

  const ofDevice = ({ data }: PluginAnswer) => setting.ofDevice((data ?? {}) as never)

  async function reload() {
    const { code, data } = await fetchSettings(device)
    if (code !== 0) {
      stored.value ??= {}
      return false
    }
    stored.value = setting.ofServer(data ?? {})
    if (isUntouched) Object.assign(choice, stored.value)
    return true
  }
  onPullDownRefresh(reload)

  /** What the page asks the device at the start. */
  let reading: Promise<unknown> | undefined
  async function begin() {
    if (!(await reload()) || !isUntouched) return
    const asking = bluetoothPlugin.ask(setting.read, [device]).catch(() => failed)
    reading = asking
    const answer = await asking
    reading = undefined
    if (answer?.errorCode === 0 && isUntouched) Object.assign(choice, ofDevice(answer))
  }
  void begin()

  /** One thing at a time: a device hears only one. */
  const { busy, submit } = useSubmit({
    async send(act: (device: DeviceRecord) => Promise<Answer | undefined>) {
      isUntouched = false
      const isSameUser = markUser()
      if (reading) await reading
      return isSameUser() ? act(device) : undefined
    },
    success: reload,
  })

  const get = () =>
    submit(async () => {
      const answer = await askDevice(setting.read, device)
      if (answer) Object.assign(choice, ofDevice(answer))
      return undefined
    })

  const set = () =>
    submit(async () => {
      const isTaken = await setting.write(device, choice)
      return isTaken ? storeSettings(device, setting.toServer(choice)) : undefined
    })

  function change(name: string, value: string) {
    isUntouched = false
    choice[name] = value
    setting.adjust?.(choice, name)
  }

  return { choice, stored, busy, change, get, set, submit }
}
