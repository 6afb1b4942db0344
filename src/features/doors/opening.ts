// The ways in which a resident opens a door, and what each is followed by.
import { $fetchDevList, keptDoor } from '@/common/homeData'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast, markPage, openPage, showModal, whileLoading } from '@/navigation'
import { $getUserInfo, currentCommunity, type DoorRole } from '@/records'
import { ask, noAnswer } from '@/request'
import { followBluetoothOpening, followOneKeyOpening } from './deviceReports'

/** What the page that confirms an opening shows. */
export interface OpenResult {
  title?: string
  msg: string
  /** 0: the door is open; `accepted`: it opens as soon as the server reaches it. */
  code: number
}

export const accepted = 11001

/** Whether the door is open, or about to be. */
export const isOpened = (code: number) => code === 0 || code === accepted

/** The server's words; where it has none, no more than its code says. */
export const openingText = (code: number, msg?: string) =>
  msg || (code === accepted ? $t('open_door', '正在开门...') : $t('open_success', '开门成功'))

/**
 * `isHere`: whether the user is still where they asked for it. Elsewhere a word does; it names the door, as another
 * one may be calling there.
 */
export async function showOpened({ doorName }: DoorRole, isHere: () => boolean, res?: OpenResult) {
  const path = '/sub-package1/pages/open-door-success/open-door-success'
  if (!isHere() || !(await openPage(path, { doorName, res })))
    $showToast(`${doorName} - ${openingText(res?.code ?? 0, res?.msg)}`)
}

const whileOpening = <Result>(opening: Promise<Result>) =>
  whileLoading(opening, $t('open_door', '正在开门...'), true)

/** Asks the server to open the door. The user hears of the answer from the caller. */
export async function askServerToOpen({ relayIndex, devSn }: DoorRole) {
  const isHere = markPage()
  const options = { isShowLoading: false, hasCallback: true, timeout: 3000 }
  const answer = await whileOpening(ask('/sqDoor/app/openDoor', { relayIndex, devSn }, options))
  // The user may have lost the door, which is known by the time that they choose Bluetooth.
  if (!isOpened(answer.code) && answer.code !== noAnswer)
    void $fetchDevList({ communityId: currentCommunity()?.id, isShowLoading: false, hasCallback: true })
  return { ...answer, isHere }
}

/** After a remote opening that failed: whether the user, if still here, wants to try over Bluetooth. */
export async function offerBluetooth(failure: string, isHere: () => boolean) {
  if (!isHere()) return void $showToast(failure.replace(/[\s,，]+$/, ''))
  return showModal({
    title: $t('bluetooth_tips', '蓝牙开门提示'),
    content: failure + $t('if_need_bluetooth', '是否需要进行蓝牙开门'),
    confirmText: $t('confirm', '确认'),
    cancelText: $t('exit', '取消'),
  })
}

/** Opens a door over Bluetooth. Of a failure the user has been told. */
export async function bluetoothOpenDoor(shown: DoorRole, res?: OpenResult) {
  const isHere = markPage()
  // The page may show it from before the user has moved out.
  const door = keptDoor(shown)
  if (!door) return $showToast($t('cannot_get_door', '无法获取绑定门禁'))
  const result = await whileOpening($sdkUtil.bluetoothOpenDoor(door))
  if (result?.errCode !== 0) return
  followBluetoothOpening(door)
  await showOpened(door, isHere, res)
}

/** Doors of rental houses and the like take longer to be heard. */
const slowIndustries = [3, 8]

/** Tells whether it has opened one. */
async function openNearest(showUi: boolean, res?: OpenResult) {
  const isHere = markPage()
  const scanTime = slowIndustries.includes(Number($getUserInfo()?.industryType)) ? 2500 : 1300
  const door = await $sdkUtil.oclickOneKeyOpen({ scanTime }, showUi)
  if (!door) return false
  followOneKeyOpening(door)
  await showOpened(door, isHere, res)
  return true
}

let underWay: Promise<boolean> | undefined
let isSeen = false

/**
 * Opens the nearest of the user's doors in the current community, one at a time. Without `showUi` a failure stays
 * silent, unless the user taps meanwhile: then it is tried again.
 */
export async function oneKeyOpen(showUi: boolean, res?: OpenResult) {
  if (underWay && !showUi) return
  const isAgain = isSeen
  isSeen = showUi
  if (underWay) {
    // Whoever has stepped back meanwhile no longer sees that it runs.
    const isOpen = await whileOpening(underWay)
    if (isOpen || isAgain) return
  }
  underWay = openNearest(showUi, res).finally(() => (underWay = undefined))
  await underWay
}
