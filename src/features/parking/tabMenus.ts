// The menus of the main page's parking tab. The car park's staff can switch between their own menu and the drivers'.
import { $isPermission } from '@/common/access'
import { $getLanguageLowerCase } from '@/common/edition'
import type { AppIconName } from '@/components/AppIcon.vue'
import { menuPictureOnServer, type MenuEntry } from '@/components/menu'
import { $t } from '@/locale'
import { openAddress, type PagePath } from '@/navigation'
import { currentCommunity, type HomeRecord } from '@/records'

type Row = [
  text: string,
  icon: AppIconName,
  picture: string,
  address: PagePath | `${PagePath}?${string}`,
  isShown: unknown,
]

const permissions = [
  'park:parkRealTimeMonitoring',
  'park:parkInParkRecord',
  'park:parkCardOrder',
  'park:parkParkingOrder',
  'park:parkFinanceReport',
  'park:parkRoster',
  'park:parkCards',
]
/** Whether the user works for the car park. */
export const isParkAdmin = () => permissions.some((permission) => $isPermission(permission))

const toMenu = (rows: Row[]): MenuEntry[] =>
  rows
    .filter(([, , , , isShown]) => isShown)
    .map(([text, icon, picture, address]) => ({
      text,
      icon,
      picture: menuPictureOnServer(`app/${picture}.png`),
      onClick: () => openAddress(address),
    }))

const merchant = ({ functionConfig }: HomeRecord): Row => [
  '我是商户',
  'shop',
  'file/menu/shanghu',
  '/sub-package1/pages/merchant/merchant',
  Number(functionConfig?.isMerchantMenu) === 1,
]

export function driverMenu(home: HomeRecord) {
  const isChinese = $getLanguageLowerCase().includes('cn')
  // prettier-ignore
  return toMenu([
    ['我的月卡', 'monthCard', 'default/park/m_yue_ka', '/sub-package/pages/payment/month-card-manage', isChinese],
    [$t('payment.parking-pay', '临停缴费'), 'payment', 'default/park/m_lin_ting_jiao_fei', '/sub-package1/pages/parkHelper/temporaryPayment', isChinese],
    merchant(home),
    ['发票', 'invoice', 'default/menu/invoice', '/invoice/pages/bill/bill', true],
  ])
}

export function operatorMenu(home: HomeRecord) {
  const communityId = currentCommunity()?.id ?? ''
  const canMonitor = $isPermission('park:parkRealTimeMonitoring')
  const canSeeOrders = $isPermission('park:parkCardOrder') || $isPermission('park:parkParkingOrder')
  // prettier-ignore
  return toMenu([
    ['车闸助手', 'barrier', 'default/park/m_che_za', '/sub-package1/pages/brake/brake', canMonitor],
    ['在场车辆', 'car', 'default/park/m_zai_chang_che_liang', '/sub-package1/pages/parkHelper/carIn', $isPermission('park:parkInParkRecord')],
    ['订单管理', 'bill', 'default/park/m_ding_dan_guan_li', '/sub-package1/pages/parkHelper/manageMent', canSeeOrders],
    merchant(home),
    ['财务分析', 'chart', 'default/park/m_cai_wu_fen_xi', `/sub-package1/pages/parkHelper/financial?communityId=${communityId}`, $isPermission('park:parkFinanceReport')],
    ['出场', 'carOut', 'default/park/m_chu_chang', '/sub-package1/pages/brake/brake-manual-entry-out?type=2', canMonitor],
    ['进场', 'carIn', 'default/park/m_jin_chang', '/sub-package1/pages/brake/brake-manual-entry-out?type=1', canMonitor],
    ['名单管理', 'list', 'default/park/m_min_dan_guan_li', '/sub-package1/pages/parkHelper/listManagement', $isPermission('park:parkRoster')],
    ['月卡管理', 'monthCard', 'default/park/m_yue_ka_guan_li', '/sub-package1/pages/parkHelper/monthCarManagement', $isPermission('park:parkCards')],
  ])
}
