// Private chargers that their owners share with others: applications, income and deposits.
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { ask, load } from '@/request'
import type { OpenDays, PricePeriod } from './hours'
import { askAtSite, post, quietly } from './site'
import type { Fees } from './tariffs'

export interface PileApplication {
  chgInfoName?: string
  position?: string
  devSn?: string
  devName?: string
  /** The account that receives the income. `payee` is its holder. */
  identity?: string
  payee?: string
  phone?: string
  status?: number
  auditTime?: string
  createTime?: string
}

export const applicationState = ({ status }: PileApplication): Tag => {
  const states: Record<string, Tag> = {
    0: { text: $t('Pendingapproval', '待审批'), colour: 'orange' },
    1: { text: $t('property.Approved', '已通过'), colour: 'green' },
    2: { text: $t('rejected', '已驳回'), colour: 'red' },
  }
  return states[String(status)] ?? { text: $t('rejected', '已驳回'), colour: 'orange' }
}

export const fetchApplications = () =>
  load<Rows<PileApplication>>('/chgInfoApplyFor/app/getPageByPhone', { pageSize: 50 })

// The value that the server expects if the owner hasn't entered any opening hours.
const anyTime = [{ startTime: '2023-12-06 00:00:00', endTime: '2023-12-06 23:59:59', index: 0 }]

/** Converts opening hours to the format of an application, which has `date` before each time. */
export const appliedDays = (days: readonly OpenDays[], date: string) =>
  days.length === 0
    ? anyTime
    : days.map(({ weekDay, timeSlots }) => ({
        weekDay,
        timeSlots: timeSlots.map(({ startTime, endTime }) => ({
          startTime: `${date} ${startTime}`,
          endTime: `${date} ${endTime}`,
        })),
      }))

export interface NewPile {
  chgInfoName: string
  devName: string
  devSn: string
  phone: string
  payee: string
  password: string
  identity: string
  parkCalcInfo: string
  position: string
  longt: number | ''
  lat: number | ''
}

export const applyForPile = (
  pile: NewPile,
  tradeTime: ReturnType<typeof appliedDays>,
  fees: Fees,
  periods: readonly PricePeriod[],
) =>
  ask(
    '/chgInfoApplyFor/app/add',
    {
      ...pile,
      chargingType: 1,
      tradeTime: JSON.stringify(tradeTime),
      chargingTemplate: JSON.stringify({ ...fees, timePeriodExpensesList: periods }),
    },
    post,
  )

export interface PileIncome {
  devSn: string
  elecFee?: string | number
  serverFee?: string | number
  chargeFee?: string | number
  useKwh?: string | number
}

// In kWh. Owners can ask for their deposit back once their charger has delivered more than this.
const earnedAfter = 1200
export const hasEarnedDeposit = ({ useKwh }: PileIncome) => Number(useKwh) > earnedAfter

export const fetchIncome = () =>
  askAtSite<Rows<PileIncome>>('/chgChargeOrder/app/deviceIncomeList', { currPage: 1, pageSize: 50 }, quietly)
export const returnDeposit = ({ devSn }: PileIncome) =>
  askAtSite('/ptDepositApplyForRecord/app/returnDeposit', { devSn })
