export interface Ticket {
  id: string
  userId: string
  orderNo: string
  /** 0 waiting for an answer, 1 answered, 2 closed. */
  status: number
  content: string
  /** Addresses, separated by commas. */
  contentPicture: string
  createTime: string
  isUnreadReply: number
  appFeedbackReplyList: {
    content: string
    contentPicture: string
    createTime: string
    /** 2 if the support team has written it. */
    userType: number
  }[]
}

const ticket: Ticket = {
  id: '9001',
  userId: '1001',
  orderNo: 'FK9001',
  status: 1,
  content: '手机开门时提示“未扫描到设备”，站在小区东门前试了几次都一样。',
  contentPicture: '',
  createTime: '2026-03-01 18:20:00',
  isUnreadReply: 1,
  appFeedbackReplyList: [
    {
      content: '您好，请确认手机蓝牙和定位已打开，并靠近门禁一米以内再试。',
      contentPicture: '',
      createTime: '2026-03-02 09:05:00',
      userType: 2,
    },
  ],
}

export const tickets: Ticket[] = [
  ticket,
  {
    ...ticket,
    id: '9000',
    orderNo: 'FK9000',
    status: 2,
    content: '希望账单可以按月查看。',
    createTime: '2026-01-12 10:00:00',
    isUnreadReply: 0,
    appFeedbackReplyList: [
      {
        content: '感谢您的建议，新版本已支持按月查看账单。',
        contentPicture: '',
        createTime: '2026-01-20 16:30:00',
        userType: 2,
      },
    ],
  },
]
