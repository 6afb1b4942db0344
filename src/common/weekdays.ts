import { $t } from '@/locale'
import { momentOf } from './format'

/** The weekday of a day or a time from the server, such as "星期五". */
export function weekdayOf(moment: string) {
  const names = [
    $t('sunday', '星期日'),
    $t('monday', '星期一'),
    $t('tuesday', '星期二'),
    $t('wednesday', '星期三'),
    $t('thursday', '星期四'),
    $t('friday', '星期五'),
    $t('saturday', '星期六'),
  ]
  return names[new Date(momentOf(moment)).getDay()]!
}
