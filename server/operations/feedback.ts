import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import type { Ticket } from '../feedback.ts'
import { timeText } from '../time.ts'
import { keepPictures } from '../uploads.ts'

const now = () => timeText(new Date())

const ticketsOf = ({ id }: Person) => state.tickets.filter(({ userId }) => userId === id)

export const unreadReplies = (user: Person) =>
  ticketsOf(user).filter(({ isUnreadReply }) => isUnreadReply).length

const newest = (a: Ticket, b: Ticket) => b.createTime.localeCompare(a.createTime)

// Users' feedback to the maker's support, the replies, and messages to the account.
export const feedback: Handlers = {
  '/appFeedback/app/list': ({ user, params }) => paged(ticketsOf(user).sort(newest), params),

  '/appFeedback/app/getById'({ user, params }) {
    const ticket = ticketsOf(user).find(({ id }) => id === params.id)
    if (!ticket) return refuse('反馈不存在')
    ticket.isUnreadReply = 0
    return ok(ticket)
  },

  '/appFeedback/app/add'({ user, params }) {
    if (!params.content) return refuse('请输入反馈内容')
    const number = 9000 + state.tickets.length
    state.tickets.push({
      id: String(number),
      userId: user.id,
      orderNo: `FK${number}`,
      status: 0,
      content: params.content,
      contentPicture: keepPictures(params.contentPictureBase64).join(),
      createTime: now(),
      isUnreadReply: 0,
      appFeedbackReplyList: [],
    })
    return ok()
  },

  '/appFeedback/app/addReply'({ user, params }) {
    const ticket = ticketsOf(user).find(({ id }) => id === params.id)
    if (!ticket) return refuse('反馈不存在')
    if (ticket.status === 2) return refuse('该反馈已关闭')
    ticket.appFeedbackReplyList.push({
      content: params.replyContent ?? '',
      contentPicture: keepPictures(params.replyContentPictureBase64).join(),
      createTime: now(),
      userType: 1,
    })
    ticket.status = 0
    return ok()
  },

  '/appMessage/app/getList': () =>
    ok([
      {
        id: '9501',
        type: '体温告警',
        content: JSON.stringify({
          communityName: '枫林小区',
          positionFullName: '1栋大堂',
          empName: '陈晓雨',
          bodyTemperature: 38.2,
        }),
        createTime: '2026-03-02 08:15:00',
      },
    ]),
}
