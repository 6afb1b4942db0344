// Users' charging wallets: balances, history and refunds.
import { onChargeEnd } from './chargingSites.ts'
import type { Person } from './people.ts'
import { createStore, newId } from './state.ts'
import { timeText } from './time.ts'

/** In fen, because sums in yuan have rounding errors. */
interface Wallet {
  usable: number
  give: number
  frozen: number
}

interface Entry {
  id: string
  userId: string
  remark: string
  /** 1 top-up, 2 payment, 3 withdrawal, 4 refund. */
  type: number
  amount: string
  createTime: string
  balance: string
}

interface TopUp {
  id: string
  userId: string
  orderNo: string
  /** 1 paid, 3 unpaid. */
  status: number
  amount: string
  payType: number
  orderTime: string
}

const yuan = (fen: number) => (fen / 100).toFixed(2)
export const fen = (yuan?: string) => Math.round(Number(yuan) * 100)

const store = createStore(() => ({
  wallets: {
    '1001': { usable: 20, give: 0, frozen: 0 },
    '1002': { usable: 8650, give: 500, frozen: 0 },
  } as Record<string, Wallet>,
  entries: Array.from({ length: 23 }, (_, at): Entry => {
    const topsUp = at % 6 === 5
    return {
      id: String(5700 + at),
      userId: '1001',
      remark: topsUp ? '余额充值' : '充电扣费',
      type: topsUp ? 1 : 2,
      amount: topsUp ? '20.00' : '-4.00',
      createTime: timeText(new Date(Date.now() - (at + 1) * 31 * 3_600_000)),
      balance: yuan(20 + (at % 6) * 400),
    }
  }),
  topUps: [] as TopUp[],
  refunds: [] as { userId: string; createTime: string; username: string }[],
}))

const walletOf = (userId: string) => (store.wallets[userId] ??= { usable: 0, give: 0, frozen: 0 })

export function walletRecord({ id, phone }: Person) {
  const { usable, give, frozen } = walletOf(id)
  const total = usable + give + frozen
  return {
    total: yuan(total),
    usable: yuan(usable),
    give: yuan(give),
    frozen: yuan(frozen),
    userPhone: phone,
  }
}

/** In fen. */
export const spendableFen = ({ id }: Person) => walletOf(id).usable + walletOf(id).give

function enter(userId: string, type: number, remark: string, amount: number) {
  const { usable, give } = walletOf(userId)
  store.entries.unshift({
    id: newId(),
    userId,
    remark,
    type,
    amount: yuan(amount),
    createTime: timeText(new Date()),
    balance: yuan(usable + give),
  })
}

const byWallet = 6
onChargeEnd((order) => {
  order.status = 1
  order.payFee = order.payType === byWallet ? order.chargeFee : '0.00'
  const fee = fen(order.payFee)
  if (!fee) return
  const wallet = walletOf(order.userId)
  const given = Math.min(wallet.give, fee)
  wallet.give -= given
  wallet.usable = Math.max(wallet.usable - fee + given, 0)
  enter(order.userId, 2, '充电扣费', -fee)
})

export const entriesOf = ({ id }: Person) => store.entries.filter(({ userId }) => userId === id)
export const topUpsOf = ({ id }: Person) => store.topUps.filter(({ userId }) => userId === id)
export const refundsOf = ({ id }: Person) => store.refunds.filter(({ userId }) => userId === id)

/** Creates a top-up order and returns the function to call when it is paid. */
export function topUp({ id: userId }: Person, amount: number) {
  const id = newId()
  const order: TopUp = {
    id,
    userId,
    orderNo: `CZ${id}`,
    status: 3,
    amount: yuan(amount),
    payType: 1,
    orderTime: timeText(new Date()),
  }
  store.topUps.unshift(order)
  return () => {
    order.status = 1
    walletOf(userId).usable += amount
    enter(userId, 1, '余额充值', amount)
  }
}

/** Freezes the money that the user has paid in until it is refunded. Bonus money is lost. */
export function freezeForRefund({ id, phone }: Person) {
  const wallet = walletOf(id)
  Object.assign(wallet, { frozen: wallet.frozen + wallet.usable, usable: 0, give: 0 })
  store.refunds.unshift({ userId: id, createTime: timeText(new Date()), username: phone })
}
