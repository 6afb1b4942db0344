import { ok, refuse, type Handlers } from './reply.ts'
import { createStore } from './state.ts'

/** The payment methods of each community: 1 the chat app, 3 cash, 9 an external checkout page. */
const platforms: Record<string, { payPlat: number; supportPay: number; annmContent?: string }[]> = {
  '201': [{ payPlat: 1, supportPay: 1 }],
  '203': [{ payPlat: 1, supportPay: 1, annmContent: '<p>每月5日前缴费，逾期加收滞纳金。</p>' }],
  '204': [{ payPlat: 3, supportPay: 3 }],
  '202': [
    {
      payPlat: 9,
      supportPay: 9,
      annmContent: '<p>园区缴费说明</p><p>付款后次日12:00前到账，<b>发票</b>请在“我的发票”中申请。</p>',
    },
  ],
}

const store = createStore(() => ({
  /** Unpaid orders by number, with the function to call when the payment arrives. */
  waiting: {} as Record<string, () => void>,
  lastOrder: 88000,
}))

/**
 * Creates an order and returns its `payParam` for the app. `onPaid` runs when the payment arrives, for cash at once.
 */
export function takeOrder(payPlat: string | undefined, onPaid: () => void) {
  const order = `order-${++store.lastOrder}`
  if (payPlat === '3') onPaid()
  else store.waiting[order] = onPaid
  if (payPlat === '9') return { url: `/web/#/checkout?order=${order}` }
  return {
    timeStamp: String(Math.floor(Date.now() / 1000)),
    nonceStr: order,
    package: order,
    signType: 'MD5',
    paySign: 'sample-signature',
  }
}

export const orders: Handlers = {
  '/payConfig/app/getSupportPay': ({ params }) => ok(platforms[params.communityId ?? ''] ?? []),

  /** The payment platform calls this when the user has paid. */
  '/payConfig/web/paid': {
    open({ params }) {
      const onPaid = store.waiting[params.order ?? '']
      if (!onPaid) return refuse('订单不存在或已支付')
      delete store.waiting[params.order!]
      onPaid()
      return ok()
    },
  },
}
