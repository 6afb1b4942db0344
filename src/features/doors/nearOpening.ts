import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { $getUserInfo } from '@/records'
import { noAnswer } from '@/request'
import { updateById } from '@/features/account'

/** Tells the server whether doors open of themselves, and the user what came of it. True once the server has it. */
export async function saveNearOpening(isOn: boolean) {
  const { code } = await updateById({ isNearOpenDoorParam: isOn ? 1 : 0, id: $getUserInfo()?.id })
  if (code === 0) $showToast($t('set_success', '设置成功'))
  if (code === noAnswer) $showToast($t('set_fail', '设置失败'))
  return code === 0
}
