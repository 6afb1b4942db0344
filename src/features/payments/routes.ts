import type { Pages } from '@/navigation'

export const pages: Pages = {
  '/sub-package/pages/payment/life-payment': () => import('./pages/Bills.vue'),
  '/sub-package/pages/payment/billing-detail': () => import('./pages/Bill.vue'),
  '/sub-package/pages/payment/paySuccess': () => import('./pages/BillsPaid.vue'),
  '/property/pages/payment/life-payment-record': () => import('./pages/History.vue'),
  '/sub-package/pages/payment/pay-bill-detail': () => import('./pages/PaidOrder.vue'),
  '/sub-package/pages/payment/pre-deposit/pre-deposit': () => import('./pages/PreDeposit.vue'),
  '/sub-package/pages/payment/pre-deposit/pre-deposit-rule': () => import('./pages/BindPreDepositRules.vue'),
  '/sub-package/pages/payment/pay-bill': () => import('./pages/StaffBills.vue'),
  '/public-page/pages/app-recharge/appRecharge': () => import('./pages/PayPackage.vue'),
  '/public-page/pages/app-recharge/paySuccess': () => import('./pages/PaymentSuccess.vue'),
  '/mine/pages/vip/recharge': () => import('./pages/Membership.vue'),
  '/mine/pages/vip/rechargeRecord': () => import('./pages/PackagesBought.vue'),
  '/sub-package/pages/payment/payment': () => import('./pages/PaymentHub.vue'),
  '/sub-package/pages/payment/property-payment': () => import('./pages/NoPropertyBills.vue'),
  '/sub-package/pages/payment/parking-payment': () => import('./pages/NoParkingBills.vue'),
  '/invoice/pages/bill/bill': () => import('./pages/InvoiceOrders.vue'),
  '/invoice/pages/bill-apply/bill-apply': () => import('./pages/InvoiceForm.vue'),
  '/invoice/pages/my-bill/my-bill': () => import('./pages/Invoices.vue'),
  '/invoice/pages/bill-details/bill-details': () => import('./pages/Invoice.vue'),
}
