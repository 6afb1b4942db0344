import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/payment/life-payment': () => import('./pages/Bills.vue'),
  '/sub-package/pages/payment/billing-detail': () => import('./pages/Bill.vue'),
  '/sub-package/pages/payment/paySuccess': () => import('./pages/BillsPaid.vue'),
  '/property/pages/payment/life-payment-record': () => import('./pages/History.vue'),
  '/sub-package/pages/payment/pay-bill-detail': () => import('./pages/PaidOrder.vue'),
  '/sub-package/pages/payment/pre-deposit/pre-deposit': () => import('./pages/PreDeposit.vue'),
  '/sub-package/pages/payment/pre-deposit/pre-deposit-rule': () => import('./pages/PreDepositRules.vue'),
}
