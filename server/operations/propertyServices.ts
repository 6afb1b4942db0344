import { findPerson, findRoom, hasStaffPermission, roomRow, roomsOf } from '../households.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { createStore, newId } from '../state.ts'
import { timeText } from '../time.ts'
import { keepPicture, keepPictures } from '../uploads.ts'
import { lockRepair } from './deviceMaintenance.ts'
import { announcements } from './home.ts'

const now = () => timeText(new Date())
const daysOn = (days: number) => timeText(new Date(Date.now() + days * 86_400_000))

const repairTypes = ['水电煤气', '家电家具', '公共设施', '物业设备', '门窗', '门禁', '电梯', '其他']

const repair = (id: string, roomId: string, userId: string, fields: Record<string, unknown>) => ({
  id,
  orderId: `BX${id}`,
  roomId,
  userId,
  repairType: 0,
  content: '',
  repairImage: '',
  contacts: '',
  contactsNumber: '13800000001',
  reserveStartTime: daysOn(1),
  acceptStatus: 0,
  score: '' as string | number,
  evaluation: '',
  createTime: daysOn(-2),
  ...fields,
})

const permit = (id: string, fields: Record<string, unknown>) => ({
  id,
  userId: '1001',
  communityId: '201',
  roomName: '1栋1801',
  phone: '13800000001',
  deliveryDate: daysOn(1).slice(0, 10),
  goodsList: [{ name: '沙发', number: '1' }],
  goodsPicture: '',
  reviewStatus: 0,
  reviewResult: '',
  createTime: now(),
  ...fields,
})

const vote = (id: string, title: string, status: number, isMultiple: number, options: string[]) => ({
  id,
  communityId: '201',
  title,
  description: '每户一票，结果在投票结束后公示。',
  status,
  isMultiple,
  startDate: daysOn(-5).slice(0, 10),
  endDate: daysOn(status ? 5 : -1).slice(0, 10),
  options: options.map((optionContent, at) => ({ id: `${id}${at}`, optionContent, votes: 12 - 3 * at })),
  /** The options that each user has chosen, by the user's id. */
  voted: {} as Record<string, string[]>,
})

const services = createStore(() => ({
  repairs: [
    repair('8301', '501', '1001', { repairType: 5, content: '单元门关不上。' }),
    repair('8302', '501', '1001', {
      repairType: 0,
      content: '厨房水龙头漏水。',
      acceptStatus: 2,
      repairImage: '/app/sample/repair.jpg?title=水龙头',
    }),
    repair('8303', '502', '1002', { repairType: 6, content: '电梯有异响。', acceptStatus: 1 }),
  ],
  replies: [
    { repairId: '8302', type: 1, userId: '1001', content: '请周末上门。', createTime: daysOn(-2) },
    { repairId: '8302', type: 2, userId: '1002', content: '已更换龙头，请验收。', createTime: daysOn(-1) },
  ],
  permits: [
    permit('8401', {}),
    permit('8402', { reviewStatus: 2, reviewResult: '请预约货梯', createTime: daysOn(-9) }),
  ],
  votes: [
    vote('8503', '是否加装电动车充电棚？', 1, 0, ['同意', '反对', '弃权']),
    vote('8502', '中心花园需要哪些设施？', 1, 1, ['健身器材', '儿童滑梯', '长椅']),
    vote('8501', '是否更换门禁系统？', 0, 0, ['同意', '反对']),
  ],
}))

const hasPermission = ({ user, params }: Ask, permission: string, communityId = params.communityId) =>
  hasStaffPermission(user, communityId, permission)

/** The number of requests that wait for the staff of a community. */
export const waitingServices = (community: string | undefined) => ({
  goodsReleaseCount: services.permits.filter(
    ({ communityId, reviewStatus }) => communityId === community && reviewStatus === 0,
  ).length,
  repairsCount: services.repairs.filter(
    ({ roomId, acceptStatus }) => findRoom(roomId)?.communityId === community && acceptStatus === 0,
  ).length,
})

const repairRow = (row: (typeof services.repairs)[number]) => {
  const room = roomRow(findRoom(row.roomId)!)
  return {
    ...row,
    roomFullName: `${room.buildingName}${room.name}`,
    repairTypeName: repairTypes[row.repairType],
  }
}

/** For the resident who has requested the repair. `change` returns the reason if it refuses. */
const ownRepair =
  (change: (row: (typeof services.repairs)[number], ask: Ask) => string | void): Handler =>
  (ask) => {
    const row = services.repairs.find(({ id }) => id === (ask.params.id ?? ask.params.ids))
    if (!row || row.userId !== ask.user.id) return refuse('报修单不存在')
    const refusal = change(row, ask)
    return refusal ? refuse(refusal) : ok()
  }

/** Only the resident and the staff may read and write messages about a repair. */
function threadOf({ user, params }: Ask) {
  const row = services.repairs.find(({ id }) => id === params.wyRepairsId)
  const community = row && findRoom(row.roomId)?.communityId
  const isStaff = user.staffOf.includes(community ?? '') && user.permList.includes('wy:repairs')
  return row && { isOwn: row.userId === user.id, isStaff }
}

const voteRow = (row: (typeof services.votes)[number], user: Person) => {
  const counts = row.options.map(
    ({ id, votes }) => votes + Object.values(row.voted).filter((chosen) => chosen.includes(id)).length,
  )
  const all = counts.reduce((sum, count) => sum + count, 0)
  const { options, voted, ...fields } = row
  return {
    ...fields,
    isVoted: voted[user.id] ? 1 : 0,
    votedUserNum: 21 + Object.keys(voted).length,
    totalUserNum: 128,
    wyVoteOptionIdArr: voted[user.id] ?? [],
    wyVoteOptionList: options.map(({ id, optionContent }, at) => ({
      id,
      optionContent,
      votedCount: counts[at],
      rateValue: `${Math.round((100 * counts[at]!) / all)}%`,
    })),
  }
}

// Services of the property office: repairs, announcements, permits, votes and lifts.
export const propertyServices: Handlers = {
  '/persEmpHousehold/app/getTenementRoomList': ({ user, params }) =>
    ok({
      list: roomsOf(user)
        .filter(({ communityId }) => communityId === params.communityId)
        .map(roomRow),
    }),

  '/wyRepairs/app/addRepairs'({ user, params }) {
    if (!roomsOf(user).some(({ id }) => id === params.roomId)) return refuse('您不在该房间')
    const { roomId, contactsNumber, content, reserveStartTime, repairType } = params
    const fields = { contactsNumber, content, reserveStartTime, repairType: Number(repairType) }
    const repairImage = params.base64Image ? keepPicture(params.base64Image) : ''
    services.repairs.unshift(repair(newId(), roomId!, user.id, { ...fields, repairImage, createTime: now() }))
    return ok()
  },
  '/wyRepairs/app/getList': ({ user, params }) =>
    ok(
      services.repairs
        .filter(
          ({ userId, roomId }) => userId === user.id && findRoom(roomId)?.communityId === params.communityId,
        )
        .map(repairRow),
    ),
  '/wyRepairs/app/getById'({ user, params }) {
    const row = services.repairs.find(({ id, userId }) => id === params.id && userId === user.id)
    const found = row ? repairRow(row) : lockRepair(user, params.id)
    return found ? ok(found) : refuse('报修单不存在')
  },
  '/wyRepairs/app/backOutById': ownRepair((row) => {
    if (row.acceptStatus !== 0) return '该报修已受理，不能撤销'
    row.acceptStatus = 4
  }),
  '/wyRepairs/app/grade': ownRepair((row, { params }) => {
    if (row.acceptStatus !== 2) return '该报修不能评价'
    Object.assign(row, { acceptStatus: 3, score: Number(params.score), evaluation: params.evaluation ?? '' })
  }),
  '/wyRepairs/app/deleteById': ownRepair((row) => {
    if (row.acceptStatus < 3) return '该报修尚未完成'
    services.repairs = services.repairs.filter((one) => one !== row)
  }),
  '/wyRepairs/app/listByManage': (ask) =>
    hasPermission(ask, 'wy:repairs')
      ? ok(
          services.repairs
            .filter(({ roomId }) => findRoom(roomId)?.communityId === ask.params.communityId)
            .map(repairRow),
        )
      : refuse('您没有该权限'),

  '/wyRepairsReply/app/getListByPage'(ask) {
    const thread = threadOf(ask)
    if (!thread?.isOwn && !thread?.isStaff) return refuse('报修单不存在')
    const rows = services.replies.filter(({ repairId }) => repairId === ask.params.wyRepairsId)
    return ok({ list: rows.map((row) => ({ ...row, appAvatar: findPerson(row.userId)?.appAvatar })) })
  },
  '/wyRepairsReply/app/add'(ask) {
    const { wyRepairsId = '', content = '', type } = ask.params
    const thread = threadOf(ask)
    if (!(Number(type) === 2 ? thread?.isStaff : thread?.isOwn)) return refuse('您没有该权限')
    if (!content) return refuse('内容不能为空')
    services.replies.push({
      repairId: wyRepairsId,
      type: Number(type),
      userId: ask.user.id,
      content,
      createTime: now(),
    })
    return ok()
  },

  '/wyAppAnnmDetail/app/list': ({ params }) =>
    paged(
      announcements.filter(({ communityId }) => communityId === params.communityId),
      params,
    ),

  '/wyContactNumber/app/getListByCommunityId': ({ params }) =>
    ok(params.communityId === '201' ? [{ contactNumber: '0755-00000001', name: '物业服务中心' }] : []),
  '/devDevice/app/getManagementMachineList': ({ params }) =>
    ok(
      params.communityId === '201'
        ? [{ name: '东门岗亭', devSn: '1700000010', doorName: '小区东门', intercomMode: 0 }]
        : [],
    ),

  '/appGoodsRelease/app/add'({ user, params }) {
    const room = roomsOf(user).find(({ id }) => id === params.roomId)
    if (!room) return refuse('您不在该房间')
    services.permits.unshift(
      permit(newId(), {
        userId: user.id,
        communityId: room.communityId,
        phone: user.phone,
        roomName: params.roomName,
        deliveryDate: params.deliveryDate,
        goodsList: JSON.parse(params.goods ?? '[]'),
        goodsPicture: keepPictures(params.goodsPictureBase64).join(),
      }),
    )
    return ok(undefined, '提交成功')
  },
  '/appGoodsRelease/app/listByUser': ({ user, params }) =>
    ok(
      services.permits.filter(
        ({ userId, communityId }) => userId === user.id && communityId === params.communityId,
      ),
    ),
  '/appGoodsRelease/app/listByWyEmp'({ user, params }) {
    if (!user.staffOf.includes(params.communityId ?? '')) return refuse('您没有该权限')
    return ok(
      services.permits.filter(
        ({ communityId, reviewStatus }) =>
          communityId === params.communityId &&
          (params.status === '-1' || reviewStatus === Number(params.status)),
      ),
    )
  },
  '/appGoodsRelease/app/updateById'({ user, params }) {
    const row = services.permits.find(({ id }) => id === params.id)
    if (!row || !user.staffOf.includes(row.communityId)) return refuse('您没有该权限')
    if (row.reviewStatus !== 0) return refuse('该申请已审批')
    Object.assign(row, { reviewStatus: Number(params.reviewStatus), reviewResult: params.reviewResult ?? '' })
    return ok(undefined, '审批成功')
  },

  '/wyVoteActivity/app/list': ({ user, params }) =>
    paged(
      services.votes
        .filter(({ communityId }) => communityId === params.communityId)
        .map((row) => voteRow(row, user)),
      params,
    ),
  '/wyVoteActivity/app/getById'({ user, params }) {
    const row = services.votes.find(({ id }) => id === params.id)
    return row ? ok(voteRow(row, user)) : refuse('投票不存在')
  },
  '/wyVoteActivity/app/vote'({ user, params }) {
    const row = services.votes.find(({ id }) => id === params.wyVoteActivityId)
    if (!row) return refuse('投票不存在')
    if (!row.status) return refuse('投票已结束')
    if (row.voted[user.id]) return refuse('您已投过票')
    const chosen = (params.wyVoteOptionIdArr ?? '').split(',').filter(Boolean)
    if (!chosen.length) return refuse('请选择投票选项')
    row.voted[user.id] = chosen
    return ok(undefined, '投票成功')
  },

  '/sqFloor/app/getOpenEleFloorList': ({ params }) =>
    ok(
      params.roomId === '501'
        ? ['B1', '1', '18'].map((name, at) => ({ id: String(8600 + at), name: `${name}层` }))
        : [],
    ),
  '/sqFloor/app/openEle'({ user, params }) {
    if (!roomsOf(user).some(({ id }) => id === params.toRoomId)) return refuse('您不在该房间')
    return ok(undefined, '呼梯成功')
  },
}
