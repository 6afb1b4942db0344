// Monthly cards for parking, which belong to plates, and for charging, which belong to card numbers. Both kinds work
// alike, but have their own server addresses and pages.
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { $getParkingModuleStateEnum } from '@/common/codeTables'
import { countText } from '@/common/format'
import { $t } from '@/locale'
import { $showToast, markPage, openPage, replacePage, type PagePath, type Query } from '@/navigation'
import {
  $getUserToken,
  currentFunctionConfig,
  homeDataOf,
  type FunctionConfig,
  type HomeRecord,
} from '@/records'
import { request, isAnswerLost, load, notSignedIn, type Answer } from '@/request'

export type Kind = 'parking' | 'charging'

export const kinds = {
  parking: {
    server: '/parkCard',
    pages: '/sub-package/pages/payment',
    number: $t('plate_number', '车牌号'),
    numberLabel: $t('vis.plate-number', '车牌号码'),
    numberMissing: $t('vis.coupon-placeholder', '请输入车牌号码'),
    lookUpMissing: '请先填写车牌号',
    notFound: '当前车牌没有查询到月卡,请您核对车牌号！',
  },
  charging: {
    server: '/chgCard',
    pages: '/charging/pages/payment',
    number: $t('cardNo', '卡号'),
    numberLabel: $t('cardNo', '卡号'),
    numberMissing: $t('input_card', '请输入卡号'),
    lookUpMissing: '请先填写卡号',
    notFound: '当前卡号没有查询到月卡,请您核对卡号！',
  },
} as const

export type Page =
  | 'apply-month-card'
  | 'card-postpone-status'
  | 'month-card-audit'
  | 'month-card-history'
  | 'month-card-info'
  | 'month-card-manage'
  | 'month-card-postpone'
  | 'month-card-renew'
export const pageOf = (kind: Kind, page: Page): PagePath => `${kinds[kind].pages}/${page}`

export interface Card {
  id: string
  cardNo?: string
  /** See `cardTypes`. */
  cardType?: number
  /** 1 valid, 2 expired, 3 not started, 4 paused. */
  status?: number
  /** Plates or card numbers, joined by ",". */
  carNo?: string
  carNoArray?: string[]
  lotArray?: string[]
  person?: string
  phone?: string
  startTime?: string
  endTime?: string
  balance?: string | number
  communityId?: string
  companyId?: string | number
}

/** A card is valid for some months or has a balance. Short-term cards (2) are neither. */
export const cardTypes = { month: 1, balance: 3 }
export const isMonthly = ({ cardType }: Pick<Card, 'cardType'>) => Number(cardType) === cardTypes.month
export const holdsMoney = ({ cardType }: Pick<Card, 'cardType'>) => Number(cardType) === cardTypes.balance
export const isExpired = ({ status }: Card) => Number(status) === 2

export const cardState = ({ status }: Card): Tag => ({
  text: $getParkingModuleStateEnum()[Number(status)],
  colour: Number(status) === 1 ? 'green' : 'red',
})

/** A request for a new card, or for more time or money on an existing one. */
export interface CardRecord {
  id: string
  communityId?: string
  /** The company of the card. The server may leave it out: then it is only known if the app came from the card. */
  companyId?: string | number
  cardId?: string
  cardNo?: string
  cardType?: number
  /** See `recordType`. */
  type?: number
  /** See `states`. */
  status?: number
  timeNum?: number
  balance?: string | number
  carNo?: string
  lot?: string
  endTime?: string
  createTime?: string
  auditTime?: string
  rejectRemark?: string
}

export const states = { pending: 1, approved: 2, rejected: 3, done: 4, withdrawn: 5 }
const recordStates = (): Record<number, Tag & { text: string }> => ({
  1: { text: $t('reviewed', '待审核'), colour: 'orange' },
  2: { text: $t('review_passed', '审核通过'), colour: 'green' },
  3: { text: $t('review_rejected', '审核驳回'), colour: 'red' },
  4: { text: '办理成功', colour: 'green' },
  5: { text: '撤销办理', colour: 'grey' },
})
export const recordState = ({ status }: CardRecord) => recordStates()[Number(status)] ?? { text: '' }
export const recordType = ({ type }: CardRecord) => ['', '申请', '新办', '延期'][Number(type)] || '退卡'

/** The `status` of a paid order. */
export const orderPaid = 1

export interface CardOrder {
  id?: string
  status?: number
  orderNo?: string
  orderTime?: string
  payTime?: string
  payFee?: string | number
  payType?: number
}

/** Loads the settings of a card's community. Those of the current community are already in the home record. */
export async function fetchFunctions(communityId?: string): Promise<Answer<FunctionConfig>> {
  const isOwn = !communityId || homeDataOf(communityId)
  // A user who isn't signed in can't load them, even if the page was opened by a link with a token.
  if (isOwn || !$getUserToken()) return { code: 0, msg: '', data: currentFunctionConfig() }
  const path = '/appHomePage/app/getHomePageData'
  const { data, ...answer } = await load<HomeRecord | undefined>(path, { currPage: 1, communityId })
  return { ...answer, data: data?.functionConfig ?? {} }
}

export const cardSwitches = (functions?: FunctionConfig | null) => ({
  delay: Number(functions?.isOnlineCardDelay) === 1,
  apply: Number(functions?.isOnlineCardApply) === 1,
})

/** The headers that send a request to the card's community, which may not be the current one. */
export const headerOf = ({ communityId, companyId }: Pick<Card, 'communityId' | 'companyId'>) =>
  communityId && companyId ? { communityId: String(communityId), companyId: String(companyId) } : undefined

const post = { method: 'POST' }

export const fetchOwnCards = (kind: Kind, carNo: string, communityId: string, currPage: number) =>
  load<Rows<Card>>(
    `${kinds[kind].server}/app/list`,
    { carNo, pageSize: 10, currPage, communityId },
    { method: 'POST', obj: { monthCardType: 1 } },
  )
export const fetchCard = (kind: Kind, id: string) =>
  load<Card>(`${kinds[kind].server}/app/getById`, { id }, post)
export const fetchCardByNumber = (kind: Kind, carNo: string, communityId = '') =>
  request<Card | undefined>(`${kinds[kind].server}/app/getCardByCarNo`, { carNo, communityId }, post)
export async function fetchRecord(kind: Kind, { id, communityId, companyId }: RecordKey) {
  const answer = await request<CardRecord | undefined>(
    `${kinds[kind].server}Record/app/getById`,
    { communityId, id },
    { ...post, header: headerOf({ communityId, companyId }) },
  )
  return answer.data
    ? { ...answer, data: { ...answer.data, companyId: answer.data.companyId || companyId } }
    : answer
}
export const fetchRecords = (kind: Kind, communityId: string, currPage: number) =>
  load<Rows<CardRecord>>(
    `${kinds[kind].server}Record/app/list`,
    { pageSize: 10, currPage, communityId },
    post,
  )
export const fetchOrders = (kind: Kind, communityId: string, currPage: number) =>
  load<Rows<CardOrder>>(`${kinds[kind].server}Order/app/list`, { pageSize: 10, currPage, communityId }, post)
export const fetchOrder = (kind: Kind, record: CardRecord) =>
  load<CardOrder | undefined>(
    `${kinds[kind].server}Order/app/getByRecordId`,
    { communityId: record.communityId, cardRecordId: record.id },
    { method: 'POST', header: headerOf(record) },
  )

export interface CardRequestFields {
  person?: string
  phone?: string
  remark: string
  communityId?: string
  carNo: string
  /** Number of months. */
  timeNum: number
  balance?: string
}
export type RecordKey = Pick<CardRecord, 'id' | 'communityId' | 'companyId'>
export const applyForCard = (kind: Kind, fields: CardRequestFields & { cardType: number }) =>
  request<RecordKey>(`${kinds[kind].server}/app/apply`, { ...fields }, post)

interface ExtensionFields extends CardRequestFields, Pick<Card, 'companyId'> {
  cardId: string
  startTime?: string
}
export async function extendCard(kind: Kind, { companyId, ...fields }: ExtensionFields) {
  const header = headerOf({ ...fields, companyId })
  const answer = await request<RecordKey>(`${kinds[kind].server}/app/delay`, fields, { ...post, header })
  return answer.data ? { ...answer, data: { ...answer.data, companyId } } : answer
}

/** The page that shows a request, depending on its state. Finished requests have none. */
export function pageOfRecord(kind: Kind, record?: CardRecord) {
  const status = Number(record?.status)
  if ([states.pending, states.rejected].includes(status)) return pageOf(kind, 'month-card-audit')
  if (status === states.approved) return pageOf(kind, 'card-postpone-status')
  return undefined
}

// Returns the answer, or undefined if the user has left the page or is no longer signed in.
async function whileHere<T>(pending: Promise<Answer<T>>) {
  const isHere = markPage()
  const answer = await pending
  return isHere() && answer.code !== notSignedIn ? answer : undefined
}

/** Opens the form to extend or top up a card or, if an earlier request isn't finished, the page of that one. */
export async function openCardExtension(
  kind: Kind,
  card: Card,
  openForm: () => unknown = () => openPage(pageOf(kind, 'month-card-postpone'), { item: card }),
) {
  const path = `${kinds[kind].server}/app/get`
  const pending = load<CardRecord | undefined>(
    path,
    { id: card.id },
    { method: 'POST', header: headerOf(card) },
  )
  const answer = await whileHere(pending)
  // The answer got lost, so there may be an unfinished request: don't let the user send another one.
  if (!answer || isAnswerLost(answer.code)) return
  const page = pageOfRecord(kind, answer.data)
  if (page) await openPage(page, { item: { ...answer.data, companyId: card.companyId } })
  else await openForm()
}

/**
 * Replaces a form by the page of the request that it has sent or, if that isn't known, by the list of requests. The
 * user can then no longer send the same request twice.
 */
export async function followRequest(kind: Kind, here: Partial<Query>, requested?: RecordKey) {
  const answer = requested && (await whileHere(fetchRecord(kind, requested)))
  if (requested && !answer) return false
  const page = answer?.code === 0 && pageOfRecord(kind, answer.data)
  if (page) return replacePage(page, { ...here, item: answer.data })
  return replacePage(pageOf(kind, 'month-card-history'), here)
}

/** Opens a request. Its state may have changed since the list was loaded, so this loads it again. */
export async function openCardRecord(kind: Kind, listed: CardRecord) {
  const answer = await whileHere(fetchRecord(kind, listed))
  const record = answer?.data
  if (answer?.code !== 0 || !record) return
  const page = pageOfRecord(kind, record)
  if (page) return openPage(page, { item: record })
  if (Number(record.status) === Number(listed.status)) return
  if (Number(record.status) === states.done) $showToast('月卡已办理成功')
  if (Number(record.status) === states.withdrawn) $showToast('月卡已撤销办理')
}

export const months = Array.from({ length: 12 }, (_, at) => ({
  key: String(at + 1),
  value: countText(at + 1, 'month', '个月'),
}))
