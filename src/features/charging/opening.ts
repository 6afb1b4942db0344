// The way from a code to its charger.
import { scanCode } from '@/common/qrCode'
import { $t } from '@/locale'
import { $showToast, markPage, openPage, showModal } from '@/navigation'
import { fetchChargeDevice } from './chargers'
import { readScanned, type ChargingCode } from './codes'
import type { ChargeOrder } from './orders'

export const tellUnreadable = () => $showToast('未识别到充电桩，请扫描充电桩上的二维码')

let asked = 0

/**
 * Opens a charger that the server knows, for who still waits for it and has asked for no other since; else the user
 * reads why not.
 */
export async function getChargingarea({ devSn, port }: ChargingCode, isHere = markPage()) {
  if (!devSn) return $showToast('请输入序列号')
  const own = ++asked
  const { code } = await fetchChargeDevice(devSn, true)
  if (code === 0 && own === asked && isHere())
    return openPage('/sub-package/pages/convenient-charging/charge', { devSn, port: port ?? '' })
}

/** Lets the user scan a charger's code, and opens the charger. */
export async function scanCharger(open: (code: ChargingCode) => unknown = (code) => getChargingarea(code)) {
  const text = await scanCode()
  if (text === undefined) return
  const found = readScanned(text)
  if (!found) return tellUnreadable()
  await open(found)
}

export const openOrder = ({ id }: ChargeOrder) =>
  openPage('/sub-package/pages/convenient-charging/charging', { id })

/**
 * Opens the charger that the app was opened for, while the user is still at the tab that asks. Who charges already may
 * want to see that instead.
 */
export async function forward(
  code: ChargingCode,
  running: readonly ChargeOrder[],
  show: () => unknown,
  isHere: () => boolean,
) {
  const content = '有正在充电的订单,是否查看？'
  if (
    running.length &&
    (await showModal({ content, confirmText: $t('view_file', '查看'), cancelText: '去充电' }))
  )
    return show()
  // Another charger's code closes the question, too.
  if (isHere()) return getChargingarea(code, isHere)
}
