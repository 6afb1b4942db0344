// How many months to extend a card, and from when.
import type { Check } from '@/components'
import { $t } from '@/locale'
import type { FunctionConfig } from '@/records'
import { isExpired, type Card } from './cards'

export interface Extension {
  months: string
  /** See `startModes`. */
  mode: string
  /** When the extension starts. Empty: when the card expires. */
  start: string
}

/** The extension starts when the card expires, or at a time that the user chooses. */
export const startModes = { fromEnd: '0', fromChosen: '1' }

// The community's setting. 1: start at a chosen time, 2: when the card expires, 0: users with an expired card choose.
const setting = (functions: FunctionConfig) => Number(functions.onlineCardDelayTimeMode || 0)

export const newExtension = (functions: FunctionConfig): Extension => ({
  months: '',
  mode: setting(functions) === 1 ? startModes.fromChosen : startModes.fromEnd,
  start: '',
})

export const mayChooseMode = (card: Card, functions: FunctionConfig) =>
  setting(functions) === 0 && isExpired(card)

export const isTooEarly = ({ endTime = '' }: Card, start: string) => !!start && start < endTime

export const extensionChecks = (card: Card, { months, mode, start }: Extension): Check[] => [
  [months, $t('property.select-duration', '请选择时长')],
  [start || mode !== startModes.fromChosen || !isExpired(card), '请选择月卡指定开始时间'],
  [!isTooEarly(card, start), '必须大于原月卡时间'],
]
