import { $t } from '@/locale'
import { $showToast } from '@/navigation'

/** Tells the user if `share` or `sharePicture` (`@/platform/share`) fails or isn't possible on this phone. */
export async function tellIfSharingFails(sharing: Promise<boolean>) {
  try {
    if (!(await sharing)) $showToast($t('not_support_share_system', '该平台不支持系统分享!'))
  } catch (error) {
    const { code } = error as { code?: unknown }
    $showToast([$t('share_fail', '分享失败'), JSON.stringify(code)].filter(Boolean).join(':'))
  }
}
