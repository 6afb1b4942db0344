// Monthly cards for parking and for charging, with the requests for them and their prices.
import type { Person } from './people.ts'
import { createStore } from './state.ts'
import { timeText } from './time.ts'

/** The app uses separate operations for the two kinds. */
export type CardKind = 'parkCard' | 'chgCard'

export interface Card {
  id: string
  userId: string
  cardNo: string
  /** 1 for a period, 2 short-term, 3 with a balance. */
  cardType: number
  carNo: string
  lot: string
  person: string
  phone: string
  startTime: string
  endTime: string
  balance: string
  communityId: string
  companyId: string
  createTime: string
  /** Only for parking cards: the areas where it is valid, its price package, and its labels. */
  areaIds?: string
  setMeal?: string
  tags?: string
}

export interface CardRecord {
  id: string
  userId: string
  cardId: string
  cardNo: string
  /** 2 a new card, 3 an extension or a top-up. */
  type: number
  /** 1 waiting, 2 approved, 3 rejected, 4 completed. */
  status: number
  cardType: number
  timeNum: number
  balance: string
  carNo: string
  lot: string
  person: string
  phone: string
  startTime: string
  endTime: string
  createTime: string
  auditTime: string
  remark: string
  rejectRemark: string
  communityId: string
  payFee: string
  orderTime: string
  payTime: string
}

const day = 86_400_000
const at = (days: number) => timeText(new Date(Date.now() + days * day))

const card: Card = {
  id: '',
  userId: '1001',
  cardNo: '',
  cardType: 1,
  carNo: '',
  lot: '',
  person: '陈晓雨',
  phone: '13800000001',
  startTime: '',
  endTime: '',
  balance: '0.00',
  communityId: '201',
  companyId: '301',
  createTime: '2026-01-01 09:00:00',
}

const cards = (kind: CardKind): Card[] => {
  const names =
    kind === 'parkCard' ? ['粤B12345,粤BD66666', '粤B00001', '粤B66666'] : ['A100,A101', 'A200', 'A300']
  return [
    {
      ...card,
      id: '4101',
      cardNo: 'YK0001',
      carNo: names[0]!,
      lot: 'B1-018',
      startTime: at(-40),
      endTime: at(20),
      ...(kind === 'parkCard' && { areaIds: '3101,3102', setMeal: '3801', tags: '业主' }),
    },
    { ...card, id: '4102', carNo: names[1]!, startTime: at(-100), endTime: at(-10) },
    { ...card, id: '4103', cardNo: 'CZ0003', carNo: names[2]!, cardType: 3, balance: '36.50' },
  ]
}

const emptyRecord: CardRecord = {
  id: '',
  userId: '',
  cardId: '',
  cardNo: '',
  type: 2,
  status: 1,
  cardType: 1,
  timeNum: 0,
  balance: '',
  carNo: '',
  lot: '',
  person: '',
  phone: '',
  startTime: '',
  endTime: '',
  createTime: '',
  auditTime: '',
  remark: '',
  rejectRemark: '',
  communityId: '',
  payFee: '',
  orderTime: '',
  payTime: '',
}

/** The request that led to the first card. */
const firstRecord = ({ id, cardNo, carNo, lot, endTime }: Card): CardRecord => ({
  ...emptyRecord,
  id: '4151',
  userId: '1001',
  cardId: id,
  cardNo,
  carNo,
  lot,
  endTime,
  status: 4,
  timeNum: 2,
  communityId: '201',
  createTime: at(-42),
  auditTime: at(-41),
  payFee: '300.00',
  orderTime: at(-41),
  payTime: at(-40),
})

const fresh = (kind: CardKind) => ({ cards: cards(kind), records: [firstRecord(cards(kind)[0]!)] })

export const monthlyCards = createStore(() => ({
  parkCard: fresh('parkCard'),
  chgCard: fresh('chgCard'),
  nextId: 4201,
}))

/** 1 valid, 2 expired, 3 not valid yet. */
function statusOf({ cardType, startTime, endTime }: Card) {
  if (cardType === 3) return 1
  if (endTime < timeText(new Date())) return 2
  return startTime > timeText(new Date()) ? 3 : 1
}

export const shownCard = (card: Card) => ({
  ...card,
  status: statusOf(card),
  carNoArray: card.carNo.split(','),
  lotArray: card.lot ? card.lot.split(',') : [],
})

/** How long the property office takes to decide, in ms. */
const reviewTime = 3000
const pricePerMonth = 150

/** Approves a request after `reviewTime`. If its remark contains 驳回, the request is rejected. */
export function reviewIfDue(record: CardRecord): CardRecord {
  const age = Date.now() - Date.parse(record.createTime.replace(' ', 'T'))
  if (record.status !== 1 || age < reviewTime) return record
  record.auditTime = timeText(new Date())
  if (record.remark.includes('驳回'))
    return Object.assign(record, { status: 3, rejectRemark: '资料不完整，请核对后重新申请' })
  return Object.assign(record, { status: 2, orderTime: record.auditTime })
}

export function request(kind: CardKind, user: Person, fields: Partial<CardRecord>) {
  const { cardType, timeNum = 0, balance = '' } = fields
  const record: CardRecord = {
    ...emptyRecord,
    id: String(monthlyCards.nextId++),
    userId: user.id,
    createTime: timeText(new Date()),
    payFee: cardType === 3 ? Number(balance).toFixed(2) : (timeNum * pricePerMonth).toFixed(2),
    ...fields,
  }
  monthlyCards[kind].records.unshift(record)
  return record
}

function addMonths(time: string, months: number) {
  const date = new Date(time.replace(' ', 'T'))
  date.setMonth(date.getMonth() + months)
  return timeText(date)
}

/** Runs when the fee has been paid: creates the card, or adds time or money to it. */
export function complete(kind: CardKind, record: CardRecord) {
  const now = timeText(new Date())
  record.status = 4
  record.payTime = now
  const kept = monthlyCards[kind].cards
  let held = kept.find(({ id }) => id === record.cardId)
  if (!held) {
    const { userId, cardType, carNo, person, phone, communityId } = record
    const id = String(monthlyCards.nextId++)
    held = {
      ...card,
      id,
      userId,
      cardType,
      carNo,
      person,
      phone,
      communityId,
      createTime: now,
      startTime: now,
      endTime: now,
    }
    record.cardId = id
    kept.unshift(held)
  }
  if (record.cardType === 3) held.balance = (Number(held.balance) + Number(record.balance)).toFixed(2)
  else held.endTime = addMonths(record.startTime || (held.endTime > now ? held.endTime : now), record.timeNum)
  record.endTime = held.endTime
}
