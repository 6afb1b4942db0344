// Settings that the app writes to a device over Bluetooth. If the server keeps a copy, it's updated once the device has
// accepted them.
import { reactive, ref } from 'vue'
import type { CodeTable } from '@/common/codeTables'
import { $onfire } from '@/common/onfire'
import { markDevice } from '@/common/sdkUtil/deviceOperation'
import { useSubmit, type Check } from '@/components'
import { $t } from '@/locale'
import { $showToast, onPullDownRefresh, useIsHere, whileLoading } from '@/navigation'
import { bluetoothPlugin, errorCodes, type DeviceMethods, type PluginAnswer } from '@/platform/makerPlugins'
import { isAnswerLost, type Answer } from '@/request'
import { fetchSettings, storeSettings, type DeviceRecord, type StoredSettings } from './device'

type Method = keyof DeviceMethods

const missing = { errorCode: errorCodes.notSupported, data: undefined }
const failed = { errorCode: errorCodes.failed, data: undefined }

// All other codes get the text of `failed`, even if they have one of their own.
const results: Record<number, () => string> = {
  0: () => $t('bt_error_code0', '操作成功'),
  [errorCodes.notSupported]: () => $t('bt_error_code12', '功能不支持'),
  [errorCodes.timedOut]: () => $t('bt_error_code48', '连接超时'),
}

// For these methods, the device explains a refusal itself.
const explained: Method[] = [
  'getNBParamInfo',
  'setNBUnicomPlatformParams',
  'getNBUnicomPlatfromParams',
  'getCpuCardkey',
]

/**
 * For methods without an operation in `$sdkUtil`: `DeviceMethods` says which need one.
 *
 * Returns the device's answer if it has done what was asked, otherwise `undefined`. The user is told the result.
 */
export async function askDeviceAndShowResult<Name extends Method>(
  method: Name,
  ...args: Parameters<DeviceMethods[Name]>
): Promise<PluginAnswer<ReturnType<DeviceMethods[Name]>> | undefined> {
  const withDeviceName = markDevice(args[0] as DeviceRecord)
  const asking = bluetoothPlugin.ask(method, args).catch(() => failed)
  const answer: PluginAnswer = (await whileLoading<PluginAnswer | undefined>(asking)) ?? missing
  const { errorCode, errorMsg } = answer
  const reason =
    errorCode !== 0 && errorCode !== errorCodes.timedOut && explained.includes(method) && errorMsg
  $showToast(withDeviceName(reason || (results[errorCode]?.() ?? $t('bt_error_code-10000', '操作失败'))))
  if (errorCode === 0) return answer as PluginAnswer<ReturnType<DeviceMethods[Name]>>
}

/**
 * Takes the server's answer after the device has accepted. If it got lost, this replaces the network error, which reads
 * as if the device hadn't accepted either.
 */
function useTellIfLost() {
  const isHere = useIsHere()
  return (answer?: Answer) => {
    if (answer && isAnswerLost(answer.code) && isHere.value) {
      const isSet = $t('successfully_configured', '配置成功')
      $showToast(`${isSet},${$t('upload_server_failed', '上传服务器失败')}`)
    }
    return answer
  }
}

interface DeviceSubmission {
  validate?: () => Check[]
  /** A question that the user must confirm first. */
  confirm?: string
  /** Writes to the device, and tells the user the result. */
  sendToDevice: () => Promise<PluginAnswer | undefined>
  /** The new values for the device's record, with which the next form starts. */
  updatedFields?: () => Pick<DeviceRecord, 'devSn'> & Partial<DeviceRecord>
  /** Sends the server what the device has accepted. */
  store?: () => Promise<Answer>
}

/** For a form or a button that writes to a device and, once the device has accepted, to the server. */
export function useDeviceSubmit({ sendToDevice, updatedFields, store, ...submission }: DeviceSubmission) {
  const tellIfLost = useTellIfLost()
  return useSubmit({
    ...submission,
    async send() {
      const answer = await sendToDevice()
      if (answer?.errorCode !== 0) return
      if (updatedFields) $onfire.fire('EventDevInfoChange', updatedFields())
      return tellIfLost(await store?.())
    },
  })
}

/** The values of the form by field name: codes or texts. */
export type Choice = Partial<Record<string, string>>

export interface SettingField {
  name: string
  label: string
  /** The texts of the options, by code. Without options, this is a text field. */
  options?: CodeTable
  placeholder?: string
}

/** The definition of one setting. */
export interface Setting<Read extends Method = Method> {
  /** The initial values of the form. */
  start: Choice
  /** The fields to show, which may depend on the values. */
  fields: (choice: Choice) => SettingField[]
  /** Adapts the other fields after the user has changed the field `changed`. */
  adjust?: (choice: Choice, changed: string) => void
  /** Converts the server's copy. Unknown values are left out. */
  fromServer: (stored: StoredSettings) => Choice
  read: Read
  fromDevice: (data: ReturnType<DeviceMethods[Read]>) => Choice
  /** Returns `undefined` if the device hasn't accepted the values. The user has then been told why. */
  write: (device: DeviceRecord, choice: Choice) => Promise<unknown>
  toServer: (choice: Choice) => StoredSettings
  /** Further buttons on the page. */
  others?: () => { text: string; run: (device: DeviceRecord) => Promise<Answer | undefined> }[]
}

/**
 * The form for a setting. Until the user submits it, the fields that they haven't changed take the values that the
 * device reports or, if there are none, the server's copy.
 */
export function useSetting(device: DeviceRecord, setting: Setting) {
  const choice = reactive({ ...setting.start })
  // Undefined until the server has answered.
  const stored = ref<Choice>()
  const reported: Choice = {}
  const chosen: Choice = {}
  let isSubmitted = false

  function fill() {
    if (isSubmitted) return
    Object.assign(choice, stored.value, reported, chosen)
    for (const name in chosen) setting.adjust?.(choice, name)
  }

  const ofDevice = ({ data }: PluginAnswer) => setting.fromDevice((data ?? {}) as never)

  async function reload() {
    const { code, data } = await fetchSettings(device)
    if (code !== 0) return void (stored.value ??= {})
    stored.value = setting.fromServer(data ?? {})
    fill()
  }
  onPullDownRefresh(reload)
  void reload()

  // Doesn't wait for the server: without a network, the device would otherwise get values that nobody has chosen.
  async function readDevice() {
    const answer = await bluetoothPlugin.ask(setting.read, [device]).catch(() => failed)
    if (answer?.errorCode !== 0) return
    Object.assign(reported, ofDevice(answer))
    fill()
  }
  const reading = readDevice()

  const tellIfLost = useTellIfLost()
  // A device handles only one request at a time.
  const { busy, submit } = useSubmit({
    async send(act: (device: DeviceRecord) => Promise<Answer | undefined>) {
      await reading
      isSubmitted = true
      return tellIfLost(await act(device))
    },
    onSuccess: reload,
    // Reloading would probably fail, too, and its error would cover what the user has been told.
    onNoAnswer() {},
  })

  const get = () =>
    submit(async () => {
      const answer = await askDeviceAndShowResult(setting.read, device)
      if (answer) Object.assign(choice, ofDevice(answer))
      return undefined
    })

  function set() {
    // The user has seen the server's copy and submits it, even if the device now reports something else.
    for (const name in stored.value) chosen[name] = choice[name]
    return submit(async () => {
      const isAccepted = await setting.write(device, choice)
      return isAccepted ? storeSettings(device, setting.toServer(choice)) : undefined
    })
  }

  function change(name: string, value: string) {
    choice[name] = chosen[name] = value
    setting.adjust?.(choice, name)
  }

  /** For a tap on the option that is already highlighted, which browsers don't report as a change. */
  const keep = (name: string) => void (chosen[name] = choice[name])

  return { choice, stored, busy, change, keep, get, set, submit }
}
