// Gets the user's position, to find stations nearby.
import { $t } from '@/locale'
import { $showToast, showModal } from '@/navigation'
import { openAppSettings, openLocationSettings } from '@/platform/apps'
import { currentPlace, isLocationOn, isLocationAllowed } from '@/platform/location'

const tellUnknown = () => $showToast('获取当前位置失败，请点击右上角手动授权！')

/** The user's position. If it isn't found, tries again or, without permission, offers to open the phone's settings. */
export async function getAuthorize(isHere: () => boolean) {
  const place = await currentPlace()
  if (place || !isHere()) return place
  if (await isLocationAllowed()) {
    const found = await currentPlace()
    if (!found && isHere()) tellUnknown()
    return found
  }
  const content = '请授权位置获取附近的站点!'
  const agrees = await showModal({
    title: $t('hint', '提示'),
    content,
    confirmText: $t('mine.confirm', '确认授权'),
  })
  if (!agrees) return
  const isOpened = await ((await isLocationOn()) ? openAppSettings() : openLocationSettings())
  if (!isOpened) tellUnknown()
}

/** The user's position. If it isn't found, asks the user before trying again; `undefined` if they refuse. */
export async function getLocation(isHere: () => boolean) {
  const place = await currentPlace()
  if (place || !isHere()) return place
  const content = '获取附近站点需要定位权限，是否获取?'
  if (await showModal({ title: $t('hint', '提示'), content, confirmText: $t('confirm', '确认') }))
    return getAuthorize(isHere)
}
