// The income of the sample car park, from parking and from cards.
import { hasInvoice } from './invoices.ts'
import { monthlyCards } from './monthlyCards.ts'
import { createStore } from './state.ts'
import { timeText } from './time.ts'

const hour = 3_600_000
const plates = ['粤B12345', '粤BD66666', '粤B00001', '粤A77777', '粤B66666', '粤C30518']

const order = (at: number) => {
  const end = new Date(Date.now() - at * 3.4 * hour)
  const time = timeText(end)
  const status = at % 11 === 5 ? 2 : 1
  return {
    id: String(5001 + at),
    orderNo: `TC${5001 + at}`,
    status,
    payType: (at % 3) + 1,
    payMode: (at % 5) + 1,
    payScene: 1,
    isInvoice: at % 4 === 1 ? '1' : '0',
    carNo: plates[at % plates.length]!,
    tags: '',
    companyId: '301',
    communityId: '201',
    payFee: (((at % 6) + 1) * 5).toFixed(2),
    startTime: timeText(new Date(end.getTime() - ((at % 6) + 1) * hour)),
    endTime: time,
    orderTime: time,
    payTime: time,
  }
}

export const parkingOrders = createStore(() => ({ orders: Array.from({ length: 43 }, (_, at) => order(at)) }))

/** Records a parking fee that staff have taken in cash. */
export function takeCash({ carNo, inTime }: { carNo: string; inTime: string }, payFee: string) {
  const { orders } = parkingOrders
  const [now, id] = [timeText(new Date()), String(Number(orders[0]!.id) + 1000)]
  const paid = { status: 1, payType: 3, payMode: 1, isInvoice: '0', carNo, payFee, startTime: inTime }
  orders.unshift({
    ...orders[0]!,
    ...paid,
    id,
    orderNo: `TC${id}`,
    endTime: now,
    orderTime: now,
    payTime: now,
  })
}

/** The orders of all users for monthly cards. */
export const parkCardOrders = () =>
  monthlyCards.parkCard.records
    .filter(({ orderTime }) => orderTime)
    .map((record) => ({
      ...record,
      orderNo: `YK${record.id}`,
      status: record.payTime ? 1 : 3,
      payType: record.payTime ? 1 : '',
      payMode: record.payTime ? 5 : '',
      isInvoice: hasInvoice('2', record.id) ? '1' : '0',
      companyId: '301',
      tags: '',
      startTime: record.startTime || record.orderTime,
    }))

const channels = ['线下停车', '线上停车', '线下月卡', '线上月卡']

/** The income of the seven days up to `time`, or of the six months up to it if `type` isn't 1. */
export function bill(type: string | undefined, time = '') {
  const [year, month, date = 1] = (time.match(/\d+/g) ?? []).map(Number)
  if (!year || !month) return
  const isDay = type === '1'
  const periods = Array.from({ length: isDay ? 7 : 6 }, (_, at) =>
    isDay ? new Date(year, month - 1, date - 6 + at, 12) : new Date(year, month - 6 + at, 1, 12),
  )
  const amount = (period: Date, channel: number) =>
    (((period.getDate() * 7 + period.getMonth() * 5 + channel * 3) % 9) + 2) * (isDay ? 15 : 420)
  return {
    categories: periods.map((period) => timeText(period).slice(0, isDay ? 10 : 7)),
    series: channels.map((name, channel) => ({
      name,
      data: periods.map((period) => amount(period, channel).toFixed(2)),
    })),
  }
}
