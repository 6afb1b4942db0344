// The ways to end a stay: pay the fee, settle a free stay, or open the barrier.
import { orderFrom, pay } from '@/common/pay'
import { useResult } from '@/components'
import { $t } from '@/locale'
import { request } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { ExitFee, LaneReply } from './lane'

const path = '/parkInfo/app/payByCarNo'

export const successPage = '/public-page/pages/app-recharge/paySuccess'

/** Pays the given fee. Later changes on the page don't affect the order. */
export function useFeePayment() {
  const showPaid = useResult($t('payment_success', '支付成功'), successPage)
  return ({ parkInParkRecord }: ExitFee, couponIds: string, payScene: string | number = 1) =>
    pay({
      payPlat: 1,
      communityId: parkInParkRecord?.communityId,
      paidItemId: `${parkInParkRecord?.carNo} ${parkInParkRecord?.inTime}`,
      beforePay: orderFrom(
        path,
        {
          wxMiniAppId: uniEnvConfigParams.wxMiniAppId,
          carNo: parkInParkRecord?.carNo,
          communityId: parkInParkRecord?.communityId,
          payScene,
          payType: 1,
          couponIds,
        },
        { method: 'GET', noAnswerText: '充值余额网络超时' },
      ),
      success: () => showPaid(),
    })
}

/** Settles a stay that costs nothing. */
export const settleFree = ({ parkInParkRecord }: ExitFee, communityId: string, couponIds: string) =>
  request<LaneReply | undefined>(
    path,
    {
      accessCommunityId: '',
      communityId,
      carNo: parkInParkRecord?.carNo,
      payType: '',
      payPlat: '',
      openId: uniEnvConfigParams.parkingPayerOpenId,
      aliUserId: uniEnvConfigParams.parkingPayerAliUserId,
      couponIds,
    },
    { method: 'POST' },
  )

export const carOutPark = (fields: {
  carNo?: string
  carNoType?: string | number | null
  deviceId?: string
  communityId?: string
}) => request<LaneReply | undefined>('/parkInfo/app/carOutPark', fields, { method: 'POST' })
