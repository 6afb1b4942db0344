// Calculates the price and the term of cards.
import dayjs from 'dayjs'
import { secondText } from '@/common/format'
import { isExpired, startModes, type Card } from '@/features/monthly-cards'
import type { FunctionConfig } from '@/records'

/** How to count a card's month: as 30 days, or as a calendar month. */
export const monthTypes = { days: '0', calendar: '1' }

export interface CardPrices {
  /** 2: calendar months, otherwise 30 days. */
  cardMonthType?: number
  /** The monthly price without a package. */
  defaultCardFee?: string | number
  /** The packages by id (`SetMeals`), as JSON. */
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

export const monthTypeOf = ({ cardMonthType }: CardPrices) =>
  Number(cardMonthType) === 2 ? monthTypes.calendar : monthTypes.days

/** The monthly price, or undefined if it isn't known. */
export function monthlyFee(prices: CardPrices, setMeal = '') {
  const fee = setMealsOf(prices)[setMeal]?.cardFee ?? prices.defaultCardFee
  const known = fee !== undefined && fee !== null && fee !== '' && Number.isFinite(Number(fee))
  return known ? Number(fee) : undefined
}

/** Empty if the price isn't known: with 0, the card would be free. */
export const feeFor = (perMonth: number | undefined, months: number) =>
  perMonth === undefined ? '' : String(Math.round(Number((perMonth * months * 100).toPrecision(12))) / 100)

/** Returns "" for a card without an end. Like `Date`, a calendar month after 31 January gives 2 or 3 March. */
export function addMonths(time: string, months: number, monthType: string) {
  if (!time) return ''
  const date = dayjs(time).toDate()
  if (monthType === monthTypes.calendar) date.setMonth(date.getMonth() + months)
  else date.setDate(date.getDate() + 30 * months)
  return secondText(date)
}

export interface Extension {
  months: number
  monthType: string
  /** See `startModes`. */
  mode: string
  /** When the extension starts. Empty until staff have chosen a time. */
  start: string
}

const isValid = ({ status }: Card) => Number(status) === 1

/** Only preselect a new start for expired cards: others would lose days that are already paid for. */
export const firstMode = (card: Card, functions: FunctionConfig) =>
  isExpired(card) && Number(functions.onlineCardDelayTimeMode) === 1
    ? startModes.fromChosen
    : startModes.fromEnd

export function extendedEnd(card: Card, { months, monthType, mode, start }: Extension) {
  const end = card.endTime ?? ''
  if (mode === startModes.fromChosen && !isValid(card))
    return addMonths(start || end, months, monthTypes.calendar)
  return addMonths(end, months, monthType)
}

export const extendedStart = (card: Card, { mode, start }: Extension) =>
  mode === startModes.fromChosen && (start || isExpired(card)) ? start || card.endTime : card.startTime
