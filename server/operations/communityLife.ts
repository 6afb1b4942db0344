import { findPerson, findRoom } from '../households.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { createStore, newId, state } from '../state.ts'
import { timeText } from '../time.ts'
import { keepPictures } from '../uploads.ts'

const now = () => timeText(new Date())
const daysOn = (days: number) => timeText(new Date(Date.now() + days * 86_400_000))

/** Words that users can't publish. */
const refusedWords = ['代开发票', '发票', '赌博', 'VPN']
const refusedIn = (text = '') =>
  refusedWords.filter((word) => text.toLowerCase().includes(word.toLowerCase()))
const refuseWords = (words: string[]) => ({ code: 1, msg: '内容包含敏感词，请修改后再发布', data: words })

/** The server's codes for things that users can comment on or like. */
const [product, comment, reply, activity, note] = ['1', '3', '4', '5', '6'] as const

interface Comment {
  id: string
  type: string
  targetId: string
  userId: string
  content: string
  createTime: string
}

const life = createStore(() => ({
  complaints: [
    {
      id: '8601',
      communityId: '201',
      userId: '1001',
      phone: '13800000001',
      content: '地下车库的灯坏了三盏，晚上很暗。',
      contentPicture: '/app/sample/garage.jpg?title=地下车库',
      createTime: daysOn(-3),
      replies: [{ userId: '1002', content: '已安排电工，今天修好。', createTime: daysOn(-2) }],
    },
    {
      id: '8602',
      communityId: '201',
      userId: '1001',
      phone: '13800000001',
      content: '建议在南门增加快递柜。',
      contentPicture: '',
      createTime: daysOn(-1),
      replies: [],
    },
  ],
  notes: [
    {
      id: '8701',
      communityId: '201',
      userId: '1001',
      content: '楼下的桂花开了，香得很！周末一起赏花 &amp; 喝茶？电话13800000001',
      images: ['/app/sample/flowers.jpg?title=桂花'],
      views: 36,
      createTime: daysOn(-1),
    },
  ],
  activities: [
    {
      id: '8801',
      communityId: '201',
      userId: '1002',
      name: '周末羽毛球',
      content: '带上球拍就行。<br><img src="/app/sample/hall.jpg?title=羽毛球" alt="">',
      address: '社区活动中心',
      releaseTime: `${daysOn(4).slice(0, 10)} 15:00:00`,
      views: 52,
      participants: [{ userId: '1003', name: '李想', phone: '13800000003' }],
    },
    {
      id: '8802',
      communityId: '201',
      userId: '1001',
      name: '旧书交换',
      content: '每人带两本书来换。',
      address: '中心花园',
      releaseTime: `${daysOn(9).slice(0, 10)} 10:00:00`,
      views: 17,
      participants: [{ userId: '1002', name: '王强', phone: '13800000002' }],
    },
  ],
  comments: [
    {
      id: '8901',
      type: note,
      targetId: '8701',
      userId: '1002',
      content: '算我一个！',
      createTime: daysOn(-0.5),
    },
    {
      id: '8902',
      type: comment,
      targetId: '8901',
      userId: '1001',
      content: '好的',
      createTime: daysOn(-0.4),
    },
    {
      id: '8903',
      type: activity,
      targetId: '8802',
      userId: '1003',
      content: '童书可以吗？',
      createTime: now(),
    },
    { id: '8904', type: product, targetId: '1', userId: '1003', content: '味道不错', createTime: daysOn(-6) },
  ] as Comment[],
  likes: [{ type: note, targetId: '8701', userId: '1002', createTime: daysOn(-0.5) }] as Omit<
    Comment,
    'id' | 'content'
  >[],
  discounts: [
    {
      id: '9101',
      communityId: '201',
      userId: '1001',
      name: '南门面包店八折',
      content: '本周所有面包八折。<br><img src="/app/sample/bakery.jpg?title=面包" alt="">',
      status: 1,
      rejectReason: '',
      createTime: daysOn(-8),
    },
    {
      id: '9102',
      communityId: '201',
      userId: '1001',
      name: '理发第二位半价',
      content: '报小区名字即可。',
      status: 0,
      rejectReason: '',
      createTime: daysOn(-1),
    },
  ],
  /** By the user's id. */
  points: {
    '1001': [{ integralDescription: '每日开门', integralNumber: 5, createTime: daysOn(-1) }],
  } as Record<string, { integralDescription: string; integralNumber: number; createTime: string }[]>,
}))

const here = ({ params }: Ask) => {
  const communityId = params.communityId ?? ''
  return (row: { communityId: string }) => row.communityId === communityId
}
const own =
  ({ user }: Ask) =>
  (row: { userId: string }) =>
    row.userId === user.id

/** Deletes the rows with the given ids that belong to the current user. */
const removeOwn =
  (kind: 'notes' | 'discounts'): Handler =>
  (ask) => {
    const ids = (ask.params.ids ?? '').split(',')
    const goes = (row: { id: string; userId: string }) => ids.includes(row.id) && own(ask)(row)
    if (!life[kind].some(goes)) return refuse('记录不存在')
    Object.assign(life, { [kind]: life[kind].filter((row) => !goes(row)) })
    return ok(undefined, '删除成功')
  }

const identities = ['0', '1', '2', '3']
const complaintRow = (row: (typeof life.complaints)[number]) => ({
  ...row,
  status: row.replies.length ? 1 : 0,
  empName: findPerson(row.userId)?.realName,
  roomName: state.memberships
    .filter(
      ({ personId, roomId }) => personId === row.userId && findRoom(roomId)?.communityId === row.communityId,
    )
    .map(({ roomId, identityType }) => `${findRoom(roomId)!.name}|${identities[identityType]}`)
    .join(),
  appComplaintReplyList: row.replies.map(({ userId, ...rest }) => {
    const { appAvatar, nickname, phone } = findPerson(userId)!
    return { ...rest, appAvatar, nickname, phone }
  }),
})

const mayHandleComplaints = (user: Person, communityId = '') =>
  user.staffOf.includes(communityId) && user.permList.includes('wy:complaints')

/** Only the author and the staff who handle complaints may see a complaint. */
function complaintOf({ user, params }: Ask) {
  const row = life.complaints.find(({ id }) => id === params.id)
  return row && (row.userId === user.id || mayHandleComplaints(user, row.communityId)) ? row : undefined
}

const likesOf = (targetId: string, type: string) =>
  life.likes.filter((like) => like.targetId === targetId && like.type === type)
const likedBy = (user: Person, targetId: string, type: string) => {
  const likes = likesOf(targetId, type)
  return { likes: likes.length, IS_PRAISE: likes.some(({ userId }) => userId === user.id) ? 1 : 0 }
}

const findComment = (id = '') => life.comments.find((row) => row.id === id)

/** The id of the comment at the top of the thread. */
function threadOf(row: Comment): string {
  const target = row.type === comment || row.type === reply ? findComment(row.targetId) : undefined
  return target ? threadOf(target) : row.id
}
const repliesTo = (id: string) => life.comments.filter((row) => row.id !== id && threadOf(row) === id)
const commentsOn = (targetId = '', type = '') =>
  type === comment
    ? repliesTo(targetId)
    : life.comments.filter((row) => row.targetId === targetId && row.type === type)

function commentRow(row: Comment, user: Person): Record<string, unknown> {
  const isReply = row.type === comment || row.type === reply
  const author = findPerson(row.userId)!
  const subComment = isReply ? [] : repliesTo(row.id).map((one) => commentRow(one, user))
  return {
    id: row.id,
    comentContent: row.content,
    createTime: row.createTime,
    commentUserNickname: author.nickname || author.realName,
    commentUserAvatar: author.appAvatar,
    commentType: isReply ? 2 : 1,
    toUserNickname: row.type === reply ? findPerson(findComment(row.targetId)?.userId)?.nickname : '',
    replies: subComment.length,
    subComment,
    ...likedBy(user, row.id, isReply ? reply : comment),
  }
}

const noteRow = ({ images, ...row }: (typeof life.notes)[number], user: Person) => {
  const { appAvatar, nickname, phone } = findPerson(row.userId)!
  return {
    ...row,
    appNoteImageList: images.map((image) => ({ image })),
    comments: commentsOn(row.id, note).length,
    ...likedBy(user, row.id, note),
    appUserAvatar: appAvatar,
    appUserName: nickname,
    appUserPhone: phone,
  }
}

const activityRow = (row: (typeof life.activities)[number]) => ({
  ...row,
  participants: undefined,
  comments: commentsOn(row.id, activity).length,
})

const discountRow = (row: (typeof life.discounts)[number]) => {
  const { nickname, appAvatar } = findPerson(row.userId)!
  return { ...row, appUserName: nickname, appUserAvatar: appAvatar }
}

const exists = (id = '', type = '') =>
  type === note
    ? life.notes.some((row) => row.id === id)
    : type === activity
      ? life.activities.some((row) => row.id === id)
      : type === product
        ? id !== ''
        : Boolean(findComment(id))

const uploadImage: Handler = ({ params }) => ok(keepPictures(params.imagesBase64, ','))

// Complaints, notes, activities, comments and offers by residents.
export const communityLife: Handlers = {
  '/appComplaint/app/add'({ user, params }) {
    const { communityId = '', phone = '', content = '' } = params
    if (!phone) return refuse('请输入手机号')
    if (!content.trim()) return refuse('请输入投诉建议内容')
    life.complaints.unshift({
      id: newId(),
      communityId,
      userId: user.id,
      phone,
      content,
      contentPicture: keepPictures(params.contentPictureBase64).join(),
      createTime: now(),
      replies: [],
    })
    return ok(undefined, '提交成功')
  },
  '/appComplaint/app/listByUser': (ask) =>
    ok(life.complaints.filter(here(ask)).filter(own(ask)).map(complaintRow)),
  '/appComplaint/app/listByWyEmp': (ask) =>
    mayHandleComplaints(ask.user, ask.params.communityId)
      ? ok(life.complaints.filter(here(ask)).map(complaintRow))
      : refuse('您没有该权限'),
  '/appComplaint/app/getById'(ask) {
    const row = complaintOf(ask)
    return row ? ok(complaintRow(row)) : refuse('记录不存在')
  },
  '/appComplaint/app/addReply'(ask) {
    const row = complaintOf(ask)
    if (!row) return refuse('记录不存在')
    const content = ask.params.replyContent ?? ''
    if (!content.trim()) return refuse('回复内容不能为空')
    row.replies.push({ userId: ask.user.id, content, createTime: now() })
    return ok(undefined, '回复成功')
  },

  '/appNote/app/add'({ user, params }) {
    const { communityId = '', content = '' } = params
    const words = refusedIn(content)
    if (words.length) return refuseWords(words)
    const images = keepPictures(params.imagesBase64, ',')
    life.notes.unshift({
      id: newId(),
      communityId,
      userId: user.id,
      content,
      images,
      views: 0,
      createTime: now(),
    })
    return ok()
  },
  '/appNote/app/getCurrentAppUserNote': (ask) =>
    ok(life.notes.filter(own(ask)).map((row) => noteRow(row, ask.user))),
  '/appNote/app/getById'({ user, params }) {
    const row = life.notes.find(({ id }) => id === params.id)
    if (!row) return refuse('该说说已删除')
    row.views++
    return ok(noteRow(row, user))
  },
  '/appNote/app/delByIds': removeOwn('notes'),

  '/omComment/app/list': ({ user, params }) =>
    paged(
      commentsOn(params.pid, params.commentTargetType)
        .toReversed()
        .map((row) => commentRow(row, user)),
      params,
    ),
  '/omComment/app/comment'({ user, params }) {
    const { commentTargetId = '', commentTargetType: type = '', content = '' } = params
    if (!exists(commentTargetId, type)) return refuse('评论的内容已删除')
    if (!content.trim()) return refuse('评论内容不能为空')
    const words = refusedIn(content)
    if (words.length) return refuseWords(words)
    const row = { type, targetId: commentTargetId, content }
    life.comments.push({ ...row, id: newId(), userId: user.id, createTime: now() })
    return ok(undefined, '评论成功')
  },
  '/omComment/app/like'({ user, params }) {
    const { likeTargetId = '', likeTargetType: type = '' } = params
    if (!exists(likeTargetId, type)) return refuse('内容已删除')
    if (likedBy(user, likeTargetId, type).IS_PRAISE) return refuse('您已点过赞')
    const row = { type, targetId: likeTargetId }
    life.likes.push({ ...row, userId: user.id, createTime: now() })
    return ok()
  },
  '/OmCommentLikeLog/app/list': ({ params }) =>
    paged(
      likesOf(params.likeTargetId ?? '', params.likeTargetType ?? '').map(({ userId, createTime }) => {
        const { nickname, appAvatar } = findPerson(userId)!
        return { likeUserNickname: nickname, likeUserAvatar: appAvatar, createTime }
      }),
      { ...params, pageSize: '1000' },
    ),

  '/appActivity/app/add'({ user, params }) {
    const { name = '', content = '', communityId = '', address = '', releaseTime = '' } = params
    if (!name.trim()) return refuse('请填写标题')
    if (!releaseTime) return refuse('请选择时间')
    const words = refusedIn(name + content.replaceAll(/<[^>]*>/g, ''))
    if (words.length) return refuseWords(words)
    const row = { name, content, communityId, address, releaseTime }
    life.activities.unshift({ ...row, id: newId(), userId: user.id, views: 0, participants: [] })
    return ok()
  },
  '/appActivity/app/uploadImage': uploadImage,
  '/appActivity/app/getById'({ params }) {
    const row = life.activities.find(({ id }) => id === params.id)
    if (!row) return refuse('该活动已删除', 10400)
    row.views++
    return ok(activityRow(row))
  },
  '/appActivity/app/getCurrentAppUserActivity': (ask) =>
    ok(life.activities.filter(own(ask)).map(activityRow)),
  '/appActivity/app/getActivityByAppUserId': (ask) =>
    ok(life.activities.filter(({ participants }) => participants.some(own(ask))).map(activityRow)),
  '/appActivityParticipant/app/add'(ask) {
    const row = life.activities.find(({ id }) => id === ask.params.appActivityId)
    if (!row) return refuse('该活动已删除', 10400)
    if (row.participants.some(own(ask))) return refuse('您已报名')
    row.participants.push({
      userId: ask.user.id,
      name: ask.params.name ?? '',
      phone: ask.params.phone ?? '',
    })
    return ok()
  },
  '/appActivityParticipant/app/getByActivityId'({ params }) {
    const row = life.activities.find(({ id }) => id === params.appActivityId)
    return ok(
      (row?.participants ?? []).map(({ userId, name, phone }) => {
        const { nickname, appAvatar } = findPerson(userId)!
        return { name, phone, appUserNickname: nickname, appUserAvatar: appAvatar }
      }),
    )
  },

  '/omProductTgLink/app/getById': ({ params }) =>
    ok({
      id: params.id,
      title: '青山大米 家庭装',
      discountTitle: '满两袋减十元',
      price: '59.90',
      source: 1,
      sourceName: '商城',
      updateTime: daysOn(-6),
      labels: '产地直发,次日达',
      images: '/app/sample/goods.png?title=大米,/app/sample/goods.png?title=家庭装',
      isCoupon: 1,
      couponUrl: 'https://shop.example/coupon',
      detailUrl: 'https://shop.example/rice',
      content: '<p>当季新米，真空包装。</p>',
    }),
  '/omRecommendGoods/app/add': () => ok(undefined, '提交成功，请等待审核'),

  '/omCoupon/app/add'({ user, params }) {
    const { name = '', content = '', communityId = '' } = params
    const words = refusedIn(name + content.replaceAll(/<[^>]*>/g, ''))
    if (words.length) return refuseWords(words)
    const row = { name, content, communityId, status: 0, rejectReason: '' }
    life.discounts.unshift({ ...row, id: newId(), userId: user.id, createTime: now() })
    return ok()
  },
  '/omCoupon/app/uploadImage': uploadImage,
  '/omCoupon/app/getCurrentAppUserCoupon': (ask) =>
    ok(life.discounts.filter(own(ask)).filter(({ status }) => status === Number(ask.params.status))),
  '/omCoupon/app/delByIds': removeOwn('discounts'),
  '/omCoupon/app/listByWyEmp'(ask) {
    const { communityId = '', status, keywordSearch = '', createDate = '' } = ask.params
    if (!ask.user.staffOf.includes(communityId)) return refuse('您没有该权限')
    return paged(
      life.discounts
        .filter(here(ask))
        .filter((row) => (status === '-1' ? row.status !== 0 : row.status === 0))
        .filter(({ name, content }) => (name + content).includes(keywordSearch))
        .filter(({ createTime }) => createTime.startsWith(createDate))
        .map(discountRow),
      ask.params,
    )
  },
  '/omCoupon/app/updateById'({ user, params }) {
    const row = life.discounts.find(({ id }) => id === params.id)
    if (!row || !user.staffOf.includes(row.communityId)) return refuse('您没有该权限')
    if (row.status !== 0) return refuse('该优惠已审核')
    Object.assign(row, { status: Number(params.status), rejectReason: params.rejectReason ?? '' })
    return ok()
  },

  '/appIntegral/app/openReceiveIntegral'({ user }) {
    const records = (life.points[user.id] ??= [])
    const isGet = records.some(({ createTime }) => createTime.startsWith(now().slice(0, 10))) ? 0 : 1
    if (isGet) records.unshift({ integralDescription: '每日开门', integralNumber: 5, createTime: now() })
    return ok({ isGet, integralNumber: isGet * 5 })
  },
  '/appIntegral/app/getList': ({ user }) => ok(life.points[user.id] ?? []),
}
