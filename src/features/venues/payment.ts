// Payments for shared spaces: with a new booking, or later.
import { failureText, orderFrom, pay, silentEnd, type PayRequest } from '@/common/pay'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { $getUserInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { cash, type Booking } from './bookings'
import { jsonHeader, wishFields, withToken, type Wish } from './venue'

interface Order {
  /** The booking's id. */
  recordId: number
  payFee?: Booking['payFee']
  payParam?: unknown
}

type PayOptions = Pick<PayRequest, 'communityId' | 'showPaymentFeeConfirm' | 'onUnknownResult'>

interface OrderOptions extends PayOptions {
  paidItemId?: string
  header?: Record<string, string>
  onOrdered?: (order: Order) => void
}

// Identifies a booking for `pay`. The community is left out, as not every page knows it.
const paidItemIdOf = (id: number | string) => `/omSiteApptRecord/app ${id}`

// Makes an order and takes the payment. Returns whether everything is paid.
async function payOrder(
  path: string,
  fields: Record<string, unknown>,
  { paidItemId = JSON.stringify(fields), header, onOrdered, ...options }: OrderOptions,
) {
  let isPaid = false
  let isCash = false
  await pay({
    ...options,
    paidItemId,
    payPlat: 1,
    beforePay(jsCode, payPlat, { supportPay, addPaidItemId }) {
      isCash = payPlat === cash
      const order = {
        ...fields,
        openId: $getUserInfo()?.wxMiniOpenId ?? '',
        wxMiniAppId: uniEnvConfigParams.wxMiniAppId,
        payMode: 5,
        payType: supportPay,
      }
      return orderFrom<Order>(path, order, {
        header,
        noAnswerText: '充值余额网络超时',
        onOrdered(answer) {
          onOrdered?.(answer)
          if (answer.recordId) addPaidItemId?.(paidItemIdOf(answer.recordId))
          isPaid = ['0', '0.00'].includes(String(answer.payFee))
          if (isPaid) throw silentEnd
        },
      })(jsCode, payPlat)
    },
    success() {
      isPaid = true
      // A guest who pays in cash has yet to do so.
      if (!isCash) $showToast($t('payment_success', '支付成功'))
    },
    fail: (failure) => $showToast(failureText(failure) || '支付失败'),
  })
  return isPaid
}

export const payBooking = ({ id, communityId = '' }: Booking, options: PayOptions) =>
  payOrder(
    '/omSiteApptRecord/app/payOmSiteByRecordId',
    { recordId: id, communityId },
    { ...options, communityId, paidItemId: paidItemIdOf(id) },
  )

/** Books a space and pays for it. `onOrdered` receives the booking, which exists even if the user doesn't pay. */
export const bookVenue = (
  wish: Wish & { remark: string },
  options: PayOptions & Required<Pick<OrderOptions, 'onOrdered'>>,
) =>
  payOrder(
    withToken('/omSite/app/payOmSiteAndServiceAppt'),
    { ...wishFields(wish), endTime: wish.endTime, remark: wish.remark },
    { ...options, header: jsonHeader },
  )
