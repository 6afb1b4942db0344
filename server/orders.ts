import { ok, refuse, type Handlers } from './reply.ts'
import { keep } from './state.ts'

/**
 * How each community takes money. 1 is the chat app, 9 an outside checkout page, 3 cash.
 */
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

const kept = keep(() => ({
  /** Orders that wait for their money, by number, with what happens once it is there. */
  waiting: {} as Record<string, () => void>,
  lastOrder: 88000,
}))

/** Makes an order. Its answer goes to the app as `payParam`; `paid` runs once the money has arrived. */
export function takeOrder(payPlat: string | undefined, paid: () => void) {
  const order = `order-${++kept.lastOrder}`
  if (payPlat === '3') paid()
  else kept.waiting[order] = paid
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

  /** The payment platform reports that the money is there. */
  '/payConfig/web/paid': {
    open({ params }) {
      const paid = kept.waiting[params.order ?? '']
      if (!paid) return refuse('订单不存在或已支付')
      delete kept.waiting[params.order!]
      paid()
      return ok()
    },
  },
}
