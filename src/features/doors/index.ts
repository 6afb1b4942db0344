import { $t } from '@/locale'

export { storeSimStatus } from './deviceReports'

/** Opens the nearest of the user's doors. Failures are shown only with `isTap`. The code loads on first use. */
export const openNearestDoor = async (isTap = false) =>
  (await import('./nearestDoor')).openNearestDoor(isTap, $t('open-door.one-key-open', '快捷开门'))
