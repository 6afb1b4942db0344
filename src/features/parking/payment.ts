// The ends of a stay: paid, free of charge, or out without a plate.
import { failureText, orderCall, pay } from '@/common/pay'
import { $showToast, replacePage, useIsOnTop } from '@/navigation'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { ExitFee, LaneReply } from './lane'

const path = '/parkInfo/app/payByCarNo'

export const successPage = '/public-page/pages/app-recharge/paySuccess'

/** Pays a fee as it stands: what changes on the screen later doesn't reach the order. */
export function useFeePayment() {
  const isOnTop = useIsOnTop()

  /** The money is paid, wherever the driver is by now and whether or not that page can be loaded. */
  async function confirm() {
    if (!isOnTop.value || !(await replacePage(successPage))) $showToast('支付成功')
  }

  return ({ parkInParkRecord }: ExitFee, couponIds: string, payScene: string | number = 1) =>
    pay({
      payPlat: 1,
      communityId: parkInParkRecord?.communityId,
      beforePay: orderCall(
        path,
        {
          wxMiniAppId: uniEnvConfigParams.wxMiniAppId,
          carNo: parkInParkRecord?.carNo,
          communityId: parkInParkRecord?.communityId,
          payScene,
          payType: 1,
          couponIds,
        },
        { method: 'GET', lost: '充值余额网络超时' },
      ),
      success: confirm,
      fail: (failure) => $showToast(failureText(failure)),
    })
}

/** Settles a stay that costs nothing. */
export const settleFree = ({ parkInParkRecord }: ExitFee, communityId: string, couponIds: string) =>
  ask<LaneReply | undefined>(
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
}) => ask<LaneReply | undefined>('/parkInfo/app/carOutPark', fields, { method: 'POST' })
