// For how many months a card goes on, and from when.
import { $t } from '@/locale'
import type { FunctionConfig } from '@/records'
import { isExpired, type Card } from './cards'

export interface Term {
  months: string
  /** See `termModes`. */
  mode: string
  /** When the new time begins; empty where it follows on from the old. */
  start: string
}

/** On from the card's end, or from a moment that the user chooses. */
export const termModes = { fromEnd: '0', fromChosen: '1' }

/** What the community prescribes; 0 leaves the choice to holders of expired cards. */
const setting = (functions: FunctionConfig) => Number(functions.onlineCardDelayTimeMode || 0)

export const newTerm = (functions: FunctionConfig): Term => ({
  months: '',
  mode: setting(functions) === 1 ? termModes.fromChosen : termModes.fromEnd,
  start: '',
})

export const mayChooseMode = (card: Card, functions: FunctionConfig) =>
  setting(functions) === 0 && isExpired(card)

export const isTooEarly = ({ endTime = '' }: Card, start: string) => !!start && start < endTime

/** What must hold before it is sent, and what the user is told otherwise. */
export const termChecks = (card: Card, { months, mode, start }: Term): [unknown, string][] => [
  [months, $t('property.select-duration', '请选择时长')],
  [start || mode !== termModes.fromChosen || !isExpired(card), '请选择月卡指定开始时间'],
  [!isTooEarly(card, start), '必须大于原月卡时间'],
]
