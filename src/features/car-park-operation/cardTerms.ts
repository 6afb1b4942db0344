// What a card costs, and how long it goes on.
import dayjs from 'dayjs'
import { isExpired, termModes, type Card } from '@/features/cards'
import type { FunctionConfig } from '@/records'

/** A card's month: thirty days, or one of the calendar. */
export const spans = { days: '0', calendar: '1' }

export interface CardPrices {
  /** 2: cards go by the months of the calendar. */
  cardMonthType?: number
  /** A month without a set meal. */
  defaultCardFee?: string | number
  /** By id, as JSON text. */
  cardSetMeal?: string
  cardTagsArray?: string[]
}

export type SetMeals = Record<string, { name: string; cardFee?: string | number }>

export function setMealsOf({ cardSetMeal }: CardPrices): SetMeals {
  try {
    return (JSON.parse(cardSetMeal || '{}') as SetMeals | null) ?? {}
  } catch {
    return {}
  }
}

export const spanOf = ({ cardMonthType }: CardPrices) =>
  Number(cardMonthType) === 2 ? spans.calendar : spans.days

/** What a month costs; nothing while nobody knows. */
export function monthlyFee(prices: CardPrices, setMeal = '') {
  const fee = setMealsOf(prices)[setMeal]?.cardFee ?? prices.defaultCardFee
  const known = fee !== undefined && fee !== null && fee !== '' && Number.isFinite(Number(fee))
  return known ? Number(fee) : undefined
}

/** Empty while the price isn't known: 0 would give the card away. */
export const feeFor = (perMonth: number | undefined, months: number) =>
  perMonth === undefined ? '' : String(Math.round(Number((perMonth * months * 100).toPrecision(12))) / 100)

/** A day that the month doesn't have runs on into the next one. Cards without an end have none to go on from. */
export function addMonths(time: string, months: number, span: string) {
  if (!time) return ''
  const date = dayjs(time).toDate()
  if (span === spans.calendar) date.setMonth(date.getMonth() + months)
  else date.setDate(date.getDate() + 30 * months)
  return dayjs(date).format('YYYY-MM-DD HH:mm:ss')
}

export interface Extension {
  months: number
  span: string
  /** See `termModes`. */
  mode: string
  /** Empty until the operator has chosen one. */
  start: string
}

const isValid = ({ status }: Card) => Number(status) === 1

/** Only an expired card may begin anew by itself: any other would lose days that are paid for. */
export const firstMode = (card: Card, functions: FunctionConfig) =>
  isExpired(card) && Number(functions.onlineCardDelayTimeMode) === 1
    ? termModes.fromChosen
    : termModes.fromEnd

export function extendedEnd(card: Card, { months, span, mode, start }: Extension) {
  const end = card.endTime ?? ''
  if (mode === termModes.fromChosen && !isValid(card)) return addMonths(start || end, months, spans.calendar)
  return addMonths(end, months, span)
}

export const extendedStart = (card: Card, { mode, start }: Extension) =>
  mode === termModes.fromChosen && (start || isExpired(card)) ? start || card.endTime : card.startTime
