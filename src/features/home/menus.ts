// The entries of the home menus, and which of them the user sees in the current community. Most entries for staff are
// also on their workbench: `src/features/property-staff/workbench.ts`.
import { $authAccess, $goToNewPageWithAuthID, $isPermission } from '@/common/access'
import { $replaceText } from '@/common/edition'
import { isOne } from '@/common/format'
import type { AppIconName } from '@/components/AppIcon.vue'
import { menuPictureOnServer, type MenuEntry } from '@/components/menu'
import { openNearestDoor } from '@/features/doors'
import { $t } from '@/locale'
import type { PagePath } from '@/navigation'
import type { HomeRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

// `picture` is the name of a file on the file server.
// `isShown` is `true` if everyone has the entry. Otherwise, it depends on a switch or permission from the server.
type Row = [
  text: string,
  icon: AppIconName,
  picture: string,
  /** Pages open only if the user has verified their identity, where the community requires that. */
  target: PagePath | `${PagePath}?${string}` | (() => unknown),
  isShown: unknown,
]

/** What the community and the platform have switched on for the menus. */
export function menuSwitches(home: HomeRecord) {
  const community = home.functionConfig ?? {}
  const platform = home.platformConfig ?? {}
  const { appName, isIndependentDeploy } = uniEnvConfigParams
  const installEmpType = parseInt(String(home.installEmpType))
  return {
    isEnablePhoneOpenDoorMenu:
      community.isFunctionRemoteOpenDoor || community.isFunctionBluetoothDoor || false,
    isEnableOneKeyOpenDoorMenu: community.isFunctionBluetoothDoor || false,
    isFunctionVisAuth: community.isFunctionVisAuth,
    isFunctionVideoDoor: community.isFunctionVideoDoor,
    isParkAtMenu: community.isParkAtMenu,
    isCallLadderMenu: community.isCallLadderMenu || false,
    isMerchantMenu: community.isMerchantMenu || false,
    isComplaintMenu: community.isComplaintMenu || '',
    isPayMenu: community.isPayMenu || '',
    isRepairMenu: community.isRepairMenu || '',
    isReleaseMenu: community.isReleaseMenu || '',
    isAppDeliveryMenu: community.isAppDeliveryMenu || '',
    isAppVenueMenu: community.isAppVenueMenu || '',
    isAppAnnoMenu: community.isAppAnnoMenu || '',
    isAppContactMenu: community.isAppContactMenu || '',
    isAppVideoMenu: community.isAppVideoMenu || '',
    isAppVoteMenu: community.isAppVoteMenu || '',
    isEnableAlarm: platform.isEnableAlarm || '',
    isNotAd: appName === 'hestrel' && !!platform.isEnableAppMember,
    isIndependentDeploy,
    ifDevManage: isOne(home.isPropertyMember),
    installEmpType: Number.isNaN(installEmpType) ? '' : installEmpType,
    isAppDevAuthorize: home.isAppDevAuthorize || 0,
    industryType: home.currentCommunity?.industryType,
  }
}

export const isOfficePark = () => $authAccess('|4|')

// On by default: an older server doesn't send the switch.
const unlessOff = (value: unknown, isOn = !!value) => value === undefined || isOn

function residentRows(home: HomeRecord): Row[] {
  const on = menuSwitches(home)
  const office = isOfficePark()
  const opensDoors = isOne(home.platformConfig?.isEnableOldOpenDoor)
  const videoDoor = unlessOff(on.isFunctionVideoDoor, isOne(on.isFunctionVideoDoor) && opensDoors)
  // prettier-ignore
  return [
    [$t('my_house', '我的房屋'), 'home', 'my_house', '/sub-package1/pages/house-list/my-house-list', true],
    [$t('one_key_open', '一键开门'), 'key', 'bluetooth', () => openNearestDoor(true), isOne(on.isEnableOneKeyOpenDoorMenu) && opensDoors],
    [$t('vis_authorization', '访客授权'), 'visitor', 'visitor_authorize', '/sub-package1/pages/vis/vis', unlessOff(on.isFunctionVisAuth)],
    [$t('video_door', '门口视频'), 'video', 'video', '/sub-package/pages/video-door/video-door', videoDoor],
    [$t('announcement', '物业公告'), 'megaphone', 'announcement', '/sub-package/pages/announce/announce', on.isAppAnnoMenu],
    [$t('payment', '缴费'), 'payment', 'payment', '/sub-package/pages/payment/life-payment', isOne(on.isPayMenu) && !on.isIndependentDeploy],
    [$t('repair', '报修'), 'repair', 'repair', '/sub-package1/pages/repair/repair', on.isRepairMenu],
    ['呼梯', 'lift', 'huti', '/community/pages/house-selection/house-selection', on.isCallLadderMenu],
    ['我是商户', 'shop', 'shanghu', '/sub-package1/pages/merchant/merchant', on.isMerchantMenu],
    [$t('Articlerelease', '物品放行'), 'goods', 'fangxing', '/sub-package1/pages/article-release/article-release', on.isReleaseMenu],
    [$t('Suggestion', '投诉建议'), 'suggestion', 'tousu', '/sub-package1/pages/complaint-proposal/complaint-proposal', on.isComplaintMenu],
    [$t('contact', '联系物业'), 'phone', 'contact', '/sub-package/pages/contact-property/contact-property', on.isAppContactMenu],
    [$t('monitor', '视频监控'), 'camera', 'video-monitoring', '/community/pages/video-monitoring/video-monitoring', on.isAppVideoMenu],
    [$t('vote', '投票'), 'vote', 'vote', '/property/pages/vote/vote-list', on.isAppVoteMenu],
    ['免广告版', 'noAds', 'not-ad', '/mine/pages/vip/recharge', on.isNotAd],
    ['报警', 'alarm', 'alarm', '/sub-package/pages/call-police/call-police-list', on.isEnableAlarm],
    [$t('shared_space', '共享空间'), 'space', 'om-site', '/om-site/pages/space-list/space-list', office],
    [$t('appointment_record', '预约记录'), 'booking', 'reservation-site', '/om-site/pages/reservation-site-list/reservation-site-list', office],
    ['发票', 'invoice', 'invoice', '/invoice/pages/bill/bill', office],
  ]
}

function staffRows(home: HomeRecord): Row[] {
  const on = menuSwitches(home)
  const office = isOfficePark()
  const bills =
    isOne(home.wyDept?.permAppPayLivingManage) &&
    ($isPermission('pay:wyLivingPaymentRecord') || $isPermission('pay:wyLivingPaymentOrder:list'))
  // prettier-ignore
  return [
    [$t('my_community', '我的小区'), 'community', 'community_list', '/sub-package/pages/property/community-list/community-list', true],
    [$t('dev_manage', '设备管理'), 'device', 'dev-manage', '/device/pages/dev-manage/dev-manage', on.installEmpType !== -1 || on.isAppDevAuthorize],
    [$t('Suggestion', '投诉建议'), 'suggestion', 'tousu', '/sub-package1/pages/complaint-proposal/proposal-list?bool=1', $isPermission('wy:complaints')],
    [$t('Articlerelease', '物品放行'), 'goods', 'fangxing', '/sub-package1/pages/article-release/release-examine-list?bool=1', isOne(on.isReleaseMenu)],
    ['身份认证', 'certificate', 'identity_authentication', '/sub-package/pages/property/identity-authentication/identity-authentication', $isPermission('pers:identityAuth')],
    ['缴费账单', 'bill', 'pay_bill', '/sub-package/pages/payment/pay-bill', bills],
    ['报修审核', 'repair', 'repair', '/sub-package/pages/repair-report/index', $isPermission('wy:repairs')],
    [$t('resident_manage', '住户管理'), 'households', 'resident_list', '/property/pages/resident-manage/resident-list', $isPermission('pers:empHousehold')],
    ['房屋管理', 'rooms', 'fangwuguanli', '/property/pages/housing-manage/my-house-list', $isPermission('sq:room')],
    [$t('approval', '审批'), 'approval', 'approve', '/om-site/pages/examine-approve/examine-approve', office],
    ['视频告警', 'alarm', 'video-alarm', '/video/pages/alarm/alarm', $isPermission('video:CamAlarmEventLog')],
    [$t('appointment_record', '预约记录'), 'booking', 'reservation-site', '/om-site/pages/examine-reservation-site-list/examine-reservation-site-list', office],
  ]
}

const toEntry = ([text, icon, picture, target]: Row): MenuEntry => ({
  text: $replaceText(text),
  icon,
  picture: pictureOf(picture),
  onClick: typeof target === 'string' ? () => $goToNewPageWithAuthID(target) : target,
})

const visibleEntries = (rows: Row[]) => rows.filter((row) => row[4]).map(toEntry)
export const residentMenu = (home: HomeRecord) => visibleEntries(residentRows(home))
export const staffMenu = (home: HomeRecord) => visibleEntries(staffRows(home))

const withoutCommunity = [
  'my_house',
  'visitor_authorize',
  'video',
  'announcement',
  'repair',
  'fangxing',
  'tousu',
  'contact',
  'reservation-site',
]

/** The menu for a user without a community. */
export const menuWithoutCommunity = () =>
  residentRows({})
    .filter(([, , picture]) => withoutCommunity.includes(picture))
    .map(toEntry)

// These pictures are the same for every brand.
const commonPictures = ['om-site', 'reservation-site', 'invoice', 'approve']

function pictureOf(picture: string) {
  const { menuShowType, appName } = uniEnvConfigParams
  const folder = menuShowType === 2 && !commonPictures.includes(picture) ? appName : 'default'
  return menuPictureOnServer(`app/${folder}/menu/${picture}.png`)
}
