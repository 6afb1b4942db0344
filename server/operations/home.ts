import { rightsAtSite } from '../chargingOperators.ts'
import { communitiesOf, findCommunity, findRoom } from '../households.ts'
import { openIdOf } from '../people.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { visitConfig, visitSettings } from '../visits.ts'
import { unreadReplies } from './feedback.ts'
import { hasPaidMembership } from './paidMembership.ts'

const on = Object.fromEntries(
  [
    'isFunctionBluetoothDoor',
    'isFunctionRemoteOpenDoor',
    'isFunctionPersCodeOpenDoor',
    'isFunctionVisAuth',
    'isFunctionVideoDoor',
    'isAppAnnoMenu',
    'isPayMenu',
    'isRepairMenu',
    'isReleaseMenu',
    'isComplaintMenu',
    'isAppContactMenu',
    'isAppVideoMenu',
    'isAppVoteMenu',
    'isCallLadderMenu',
    'isMerchantMenu',
    'isOnlineCardApply',
    'isOnlineCardDelay',
    'isShowMyHouseMenu',
    'isOpenWxminiUploadPhoto',
    'isAppOwnerModifyValidityTime',
  ].map((name) => [name, 1]),
)

export const announcements = [
  {
    id: '8001',
    communityId: '201',
    title: '电梯检修通知',
    updateTime: '2026-03-02 09:00:00',
    content:
      '<p>各位业主：</p><p>1栋电梯将于本周六上午9点至11点检修，期间暂停使用。请提前安排出行，带来不便敬请谅解。</p><p>枫林小区物业服务中心</p>',
  },
  {
    id: '8002',
    communityId: '202',
    title: '园区停车场改造',
    updateTime: '2026-03-05 14:30:00',
    content: '<p>A座地下停车场二层下周起改造，预计两周完成。请将车辆停放至一层或B座停车场。</p>',
  },
]

const picture = (kind: string, words: Record<string, string>) =>
  `/app/sample/${kind}.png?${new URLSearchParams(words)}`

const banners: Record<string, { images: string; detailUrl: string }[]> = {
  '201': [
    {
      images: picture('banner', { title: '枫林小区邻里节', line: '周六下午三点 中心花园见' }),
      detailUrl: '',
    },
    { images: picture('banner', { title: '手机开门更方便', line: '靠近门禁，轻点即开' }), detailUrl: '' },
  ],
  '202': [
    { images: picture('banner', { title: '河畔科技园', line: '共享会议室现已开放预约' }), detailUrl: '' },
  ],
}

const products = ['大米', '鸡蛋', '牛奶', '苹果', '橙子', '面条', '酱油', '纸巾', '茶叶', '饼干']
const packages = ['试用装', '小包', '标准装', '家庭装', '礼盒']
const farms = ['青山', '绿野', '南湾', '北坡', '东篱', '西溪', '向阳', '清泉', '金穗', '云岭']
const goods = farms.flatMap((farm, at) =>
  packages.flatMap((size, step) =>
    products.map((product, place) => ({
      images: picture('goods', { title: product }),
      title: `${farm}${product} ${size}`,
      price: (4.9 + at + step * 8 + place * 2).toFixed(2),
      detailUrl: `/pages/to-link/to-link?url=${encodeURIComponent('/web/#/goods')}`,
    })),
  ),
)

// The data of the home page: communities, functions, banners and goods.
export const home: Handlers = {
  '/appUser/app/getCommunityList': ({ user }) => ok(communitiesOf(user)),

  '/appUser/app/getAppInfo'({ user }) {
    const { nickname, phone, email, appAvatar, verifyStatus, realName, gender, idCard, nation } = user
    // 1 male and 2 female if the identity is verified, otherwise 0 and 1.
    const identity = { verifyStatus, realName, sex: gender + verifyStatus, idCard, nation }
    return ok({
      nickname,
      phone,
      email,
      appAvatar,
      ...identity,
      isNearOpenDoorParam: user.isNearOpenDoorParam,
      appAdMember: hasPaidMembership(user.id) ? 1 : 0,
      wxMiniOpenId: openIdOf(user),
    })
  },

  '/appHomePage/app/getHomePageData'({ user, params }) {
    // Users may also look at a community that they haven't joined yet.
    const currentCommunity = findCommunity(params.communityId) ?? communitiesOf(user)[0]
    const isStaff = user.staffOf.includes(currentCommunity?.id ?? '')
    const list = announcements.filter(({ communityId }) => communityId === currentCommunity?.id)
    return ok({
      currentCommunity,
      functionConfig: currentCommunity && { ...on, ...visitConfig },
      ...visitSettings(user, currentCommunity?.id),
      appIdentityAuthFieldCtrlDto: currentCommunity?.requiredFields,
      appIdentityAuthFieldHideCtrlDto: currentCommunity?.hiddenFields,
      platformConfig: {
        isNotCallRoom: state.notices[user.id]?.isNotCallRoom ?? 0,
        privacyPolicyDate: '2026-01-01',
        isEnableOldOpenDoor: 1,
        isEnableNearFieldDoorOpen: 1,
        isEnableFeedback: 1,
        isEnableAlarm: 1,
        isEnableAppMember: 1,
        adpidAppBanner: '',
      },
      isShieldAppAd: hasPaidMembership(user.id) ? 1 : 0,
      isPropertyMember: isStaff ? 1 : 0,
      permList: [...(isStaff ? user.permList : []), ...rightsAtSite(user, currentCommunity?.id)],
      installEmpType: user.installEmpType,
      wyDept: isStaff ? { permAppPayLivingManage: 1, permAppParkManage: 1, permAppChgManage: 1 } : {},
      appAnnmList: { list, totalCount: list.length },
      feedbackUnreadReplyCount: unreadReplies(user),
    })
  },

  '/omMaterial/app/getOmMaterial': ({ params }) => ok(banners[params.communityId ?? ''] ?? []),
  '/omProductTgLink/app/list': ({ params }) => paged(goods, params),
  '/platAppVersion/app/checkNewest': () => refuse('已是最新版本'),
  '/appUser/app/updateFaceVersion': () => ok(),

  '/sqCommunity/app/statistics'({ params }) {
    const here = ({ communityId }: { communityId: string }) => communityId === params.communityId
    return ok({
      buildingCount: state.buildings.filter(here).length,
      roomCount: state.rooms.filter(here).length,
      householdCount: new Set(
        state.memberships
          .filter(({ roomId }) => findRoom(roomId)?.communityId === params.communityId)
          .map(({ personId }) => personId),
      ).size,
      wyEmpCount: state.people.filter(({ staffOf }) => staffOf.includes(params.communityId!)).length,
      devCount: state.doors.filter(here).length,
    })
  },

  '/appUser/app/getByPhone': ({ user }) => ok(state.notices[user.id] ?? everyNotice),
  '/appUser/app/siteNotice'({ user, params }) {
    state.notices[user.id] = Object.fromEntries(
      Object.keys(everyNotice).map((name) => [name, Number(params[name])]),
    )
    return ok()
  },
}

const everyNotice = { noticeOmProductTg: 1, noticeOmNews: 1, isPersonalityAdRecommend: 1, isNotCallRoom: 0 }
