import { $t } from '@/locale'
import type { storeSimStatus as StoreSimStatus } from './deviceReports'

/** See `storeSimStatus` in deviceReports.ts. */
export const storeSimStatus: typeof StoreSimStatus = async (devSn, sim) =>
  (await import('./deviceReports')).storeSimStatus(devSn, sim)

/** Opens the nearest of the user's doors. Failures are shown only with `isTap`. The code loads on first use. */
export const openNearestDoor = async (isTap = false) =>
  (await import('./nearestDoor')).openNearestDoor(isTap, $t('open-door.one-key-open', '快捷开门'))
