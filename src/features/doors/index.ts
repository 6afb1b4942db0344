import { $t } from '@/locale'
import { oneKeyOpen } from './opening'

let isUnderWay = false

/** Opens the nearest of the user's doors without a question. A failure stays silent. */
export async function quickOpen() {
  if (isUnderWay) return
  isUnderWay = true
  await oneKeyOpen(false, { title: '快捷开门', msg: $t('open_success', '开门成功'), code: 0 })
  isUnderWay = false
}
