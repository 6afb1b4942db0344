import { useSubmit } from '@/components'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { $getUserInfo } from '@/records'
import { noAnswer } from '@/request'
import { updateById } from '@/features/account'

/** Saves on the server whether doors open automatically, and shows the result. `keep` runs once it is saved. */
export const useAutomaticOpening = (keep: (isOn: boolean) => void) =>
  useSubmit({
    async send(isOn: boolean) {
      const answer = await updateById({ isNearOpenDoorParam: isOn ? 1 : 0, id: $getUserInfo()?.id })
      if (answer.code === noAnswer) $showToast($t('set_fail', '设置失败'))
      return answer
    },
    onSuccess: (_, isOn) => keep(isOn),
    successMessage: $t('set_success', '设置成功'),
  })
