// The tiles of the staff's workbench: who sees which, and how many tasks wait behind each. The staff menu on the home
// tab (`src/features/home/menus.ts`) has most of them, too, but its own rules for bills and repairs.
import { $isPermission } from '@/common/access'
import { $getLanguageLowerCase, $replaceText } from '@/common/edition'
import { isOne } from '@/common/format'
import type { AppIconName } from '@/components/AppIcon.vue'
import type { MenuEntry } from '@/components/menu'
import { $t } from '@/locale'
import { openAddress } from '@/navigation'
import { readStored } from '@/platform/storage'
import { currentCommunity, currentFunctionConfig } from '@/records'
import { load } from '@/request'

type Tile = [text: string, icon: AppIconName, address: string, isShown: boolean]

/** The tiles that the user may see now. Permissions and settings can change while the app runs. */
export function tiles(): MenuEntry[] {
  const department = readStored('home-wyDept')
  const managesPayments = isOne(department?.permAppPayLivingManage) && $getLanguageLowerCase().includes('cn')
  const seesBills =
    $isPermission('pay:wyLivingPaymentRecord') || $isPermission('pay:wyLivingPaymentOrder:list')
  const releasesGoods = isOne(currentFunctionConfig().isReleaseMenu)
  // prettier-ignore
  const all: Tile[] = [
    [$t('my_community', '我的小区'), 'community', '/sub-package/pages/property/community-list/community-list', true],
    [$t('Suggestion', '投诉建议'), 'suggestion', '/sub-package1/pages/complaint-proposal/proposal-list?bool=1', $isPermission('wy:complaints')],
    [$t('Articlerelease', '物品放行'), 'goods', '/sub-package1/pages/article-release/release-examine-list?bool=1', releasesGoods],
    ['身份认证', 'certificate', '/sub-package/pages/property/identity-authentication/identity-authentication', $isPermission('pers:identityAuth')],
    ['缴费账单', 'bill', '/sub-package/pages/payment/pay-bill', seesBills || managesPayments],
    ['报修审核', 'repair', '/sub-package/pages/repair-report/index', $isPermission('wy:repairs') || managesPayments],
    [$t('resident_manage', '住户管理'), 'households', '/property/pages/resident-manage/resident-list', $isPermission('pers:empHousehold')],
    ['房屋管理', 'rooms', '/property/pages/housing-manage/my-house-list', $isPermission('sq:room')],
  ]
  return all
    .filter(([, , , isShown]) => isShown)
    .map(([text, icon, address]) => ({ text: $replaceText(text), icon, onClick: () => openAddress(address) }))
}

interface OpenTaskCounts {
  complaintCount?: number
  goodsReleaseCount?: number
  authCount?: number
  repairsCount?: number
}

export const fetchOpenTaskCounts = () =>
  load<OpenTaskCounts | null>('/sqCommunity/app/waitHandleData', {
    communityId: currentCommunity()?.id ?? '',
  })

/** The number of open tasks, by the icon of the tile that leads to them. */
export const badgesOf = (counts: OpenTaskCounts | null): Partial<Record<AppIconName, number>> => ({
  suggestion: counts?.complaintCount,
  goods: counts?.goodsReleaseCount,
  certificate: counts?.authCount,
  repair: counts?.repairsCount,
})
