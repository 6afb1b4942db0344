// Opens the page of a charger from its code.
import { scanCode } from '@/common/qrCode'
import { $t } from '@/locale'
import { $showToast, markPage, openPage, showModal } from '@/navigation'
import { fetchChargerAndWallet } from './chargers'
import { readScanned, type ChargingCode } from './codes'
import type { ChargeOrder } from './orders'

export const tellUnreadable = () => $showToast('未识别到充电桩，请扫描充电桩上的二维码')

let lastRequest = 0

/**
 * Opens the charger's page if the server allows charging there, otherwise the user sees why not. Does nothing if the
 * user has left or asked for another charger in the meantime.
 */
export async function getChargingarea({ devSn, port }: ChargingCode, isHere = markPage()) {
  if (!devSn) return $showToast('请输入序列号')
  const own = ++lastRequest
  const { code } = await fetchChargerAndWallet(devSn, true)
  if (code === 0 && own === lastRequest && isHere())
    return openPage('/sub-package/pages/convenient-charging/charge', { devSn, port: port ?? '' })
}

/** Lets the user scan a charger's code, and hands it to `open`, which by default opens the charger's page. */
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
 * Opens the charger that the app was opened for, if the user is still on the tab. If the user is already charging, asks
 * whether to show that instead, with `showRunningOrder`.
 */
export async function openChargerOrRunningOrder(
  code: ChargingCode,
  runningOrders: readonly ChargeOrder[],
  showRunningOrder: () => unknown,
  isHere: () => boolean,
) {
  const content = '有正在充电的订单,是否查看？'
  if (
    runningOrders.length &&
    (await showModal({ content, confirmText: $t('view_file', '查看'), cancelText: '去充电' }))
  )
    return showRunningOrder()
  // The question also closes if the user scans another charger's code.
  if (isHere()) return getChargingarea(code, isHere)
}
