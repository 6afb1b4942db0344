// Amounts for topping up the wallet.
import { uniEnvConfigParams } from '@/settings'

const [least, most] = [1, 1000]

/** The amounts to choose from, in yuan. On a test server the first one is only 0.01. */
export function topUpAmounts({ baseURL, morvaleAddress } = uniEnvConfigParams) {
  const amounts = ['20', '50', '100', '200', '500', '1000']
  if (!morvaleAddress || baseURL !== morvaleAddress) amounts.unshift('5')
  return /test|192\.168/.test(baseURL) ? ['0.01', ...amounts.slice(1)] : amounts
}

/** Brings a typed amount into the allowed range. If that changes it, `message` tells the user why. */
export function correctAmount(typed: string): { amount: string; message?: string } {
  const amount = Number(typed)
  if (!(amount >= least)) return { amount: String(least), message: '最低充值金额为1元' }
  if (amount > most) return { amount: String(most), message: '最大充值金额为1000元' }
  return { amount: String(amount) }
}
