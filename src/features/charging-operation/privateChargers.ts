// Private chargers that their owners share with others: applications, income and deposits.
import { loadAtSite, requestAtSite } from '@/common/chargingSite'
import { dayText } from '@/common/format'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { request, load } from '@/request'
import type { OpenDays, PricePeriod } from './hours'
import type { Fees } from './tariffs'

export interface PrivateChargerApplication {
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

export const applicationState = ({ status }: PrivateChargerApplication): Tag => {
  const states: Record<string, Tag> = {
    0: { text: $t('Pendingapproval', '待审批'), colour: 'orange' },
    1: { text: $t('property.Approved', '已通过'), colour: 'green' },
    2: { text: $t('rejected', '已驳回'), colour: 'red' },
  }
  return states[String(status)] ?? { text: $t('rejected', '已驳回'), colour: 'orange' }
}

export const fetchOwnApplications = () =>
  load<Rows<PrivateChargerApplication>>('/chgInfoApplyFor/app/getPageByPhone', { pageSize: 50 })

// The value that the server expects if the owner hasn't entered any opening hours.
const anyTime = [{ startTime: '2023-12-06 00:00:00', endTime: '2023-12-06 23:59:59', index: 0 }]

export interface NewPrivateCharger {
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

export function applyToShareCharger(
  charger: NewPrivateCharger,
  openings: readonly OpenDays[],
  fees: Fees,
  periods: readonly PricePeriod[],
) {
  // An application has a date before each time.
  const today = dayText()
  const tradeTime = openings.map(({ weekDay, timeSlots }) => ({
    weekDay,
    timeSlots: timeSlots.map(({ startTime, endTime }) => ({
      startTime: `${today} ${startTime}`,
      endTime: `${today} ${endTime}`,
    })),
  }))
  return request(
    '/chgInfoApplyFor/app/add',
    {
      ...charger,
      chargingType: 1,
      tradeTime: JSON.stringify(tradeTime.length ? tradeTime : anyTime),
      chargingTemplate: JSON.stringify({ ...fees, timePeriodExpensesList: periods }),
    },
    { method: 'POST' },
  )
}

export interface PrivateChargerIncome {
  devSn: string
  elecFee?: string | number
  serverFee?: string | number
  chargeFee?: string | number
  useKwh?: string | number
}

// Owners can ask for their deposit back once their charger has delivered more than this.
const requiredKwh = 1200
export const canReturnDeposit = ({ useKwh }: PrivateChargerIncome) => Number(useKwh) > requiredKwh

export const fetchSitePrivateChargers = () =>
  loadAtSite<Rows<PrivateChargerIncome>>('/chgChargeOrder/app/deviceIncomeList', {
    currPage: 1,
    pageSize: 50,
  })
export const returnDeposit = ({ devSn }: PrivateChargerIncome) =>
  requestAtSite('/ptDepositApplyForRecord/app/returnDeposit', { devSn })
