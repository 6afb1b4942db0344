import { $t } from '@/locale'
import { oneKeyOpen } from './opening'

export { storeSimStatus } from './deviceReports'

/** Opens the nearest of the user's doors. Failures are shown only with `showUi`. */
export const quickOpen = (showUi = false) =>
  oneKeyOpen(showUi, {
    title: $t('open-door.one-key-open', '快捷开门'),
    msg: $t('open_success', '开门成功'),
    code: 0,
  })
