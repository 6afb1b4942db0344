// Opens one of a resident's doors, through the server or over Bluetooth.
import { askServerToOpen } from '@/common/doors'
import { textLines } from '@/common/format'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, markPage, openPage, showModal, whileLoading } from '@/navigation'
import { hasMakerPlugins } from '@/platform/makerPlugins'
import type { Door } from '@/records'
import { reportDeviceAfterBluetoothOpening } from './deviceReports'

/** What the confirmation page shows after an opening. */
export interface OpenResult {
  title?: string
  msg: string
  /** 0: the door is open; `accepted`: it opens as soon as the server reaches it. */
  code: number
}

export const accepted = 11001

/** Whether the door is open, or about to be. */
export const isOpened = (code: number) => code === 0 || code === accepted

/** The server's message, or a standard text for `code` without one. `DoorKeys.vue` always shows the standard text. */
export const successText = (code: number, msg?: string) =>
  msg || (code === accepted ? $t('open_door', '正在开门...') : $t('open_success', '开门成功'))

/**
 * Confirms an opening on a page of its own, or in a toast if the user has left the page where they tapped (`isHere`).
 * The toast names the door, because another door may be calling by then.
 */
export async function showOpened(
  { doorName }: Door,
  isHere: () => boolean,
  { title, code = 0, msg }: Partial<OpenResult> = {},
) {
  const path = '/sub-package1/pages/open-door-success/open-door-success'
  const res: OpenResult = { title, code, msg: successText(code, msg) }
  if (!isHere() || !(await openPage(path, { doorName, res }))) $showToast(`${doorName} - ${res.msg}`)
}

export const whileOpening = <Result>(opening: Promise<Result>) =>
  whileLoading(opening, $t('open_door', '正在开门...'), true)

/** Opens a door through the server. The caller shows the result. */
export async function openDoorThroughServer(door: Door) {
  const isHere = markPage()
  const options = { isShowLoading: false, hasCallback: true, timeout: 3000 }
  const answer = await whileOpening(askServerToOpen(door, options))
  return { ...answer, isHere }
}

/**
 * After a failed remote opening, asks whether to try Bluetooth. Only shows the failure if the user has left the page, or
 * in a browser, which has no Bluetooth.
 */
export async function offerBluetooth({ doorName }: Door, failure: string, isHere: () => boolean) {
  // Name the door: another one may have opened by then.
  if (!isHere() || !hasMakerPlugins)
    return void $showToast(`${doorName} - ${failure.replace(/[\s,，]+$/, '')}`)
  return showModal({
    title: $t('bluetooth_tips', '蓝牙开门提示'),
    // One sentence, such as "远程开门失败，是否需要进行蓝牙开门", and the door: another one may have called meanwhile.
    content: textLines(failure + $t('if_need_bluetooth', '是否需要进行蓝牙开门'), doorName),
    confirmText: $t('confirm', '确认'),
    cancelText: $t('exit', '取消'),
  })
}

/** Opens a door over Bluetooth, and shows the result. `title` is that of the confirmation page. */
export async function openDoorOverBluetooth(door: Door, title?: string) {
  const isHere = markPage()
  const result = await whileOpening($sdkUtil.bluetoothOpenDoor(door))
  if (result?.errCode !== 0) return
  reportDeviceAfterBluetoothOpening(door)
  await showOpened(door, isHere, { title })
}
