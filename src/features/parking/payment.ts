// The ends of a stay: paid, free of charge, or out without a plate.
import { ended, failureText, orderCall, pay } from '@/common/pay'
import { $showToast, replacePage, useIsOnTop } from '@/navigation'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { ExitFee, LaneReply } from './lane'

const path = '/parkInfo/app/payByCarNo'

export const successPage = '/public-page/pages/app-recharge/paySuccess'

/**
 * Pays a fee as it stands: what changes on the screen later doesn't reach the order. Where the fee's page stays
 * open, it asks anew what is owed.
 */
export function useFeePayment(requery: () => unknown) {
  const isOnTop = useIsOnTop()

  async function confirm() {
    if (isOnTop.value && (await replacePage(successPage))) return
    $showToast('支付成功')
    await requery()
  }

  return ({ parkInParkRecord }: ExitFee, couponIds: string, payScene: string | number = 1) => {
    const makeOrder = orderCall(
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
    )
    return pay({
      payPlat: 1,
      communityId: parkInParkRecord?.communityId,
      async beforePay(jsCode, payPlat) {
        const parameters = await makeOrder(jsCode, payPlat)
        // Who has stepped back meanwhile doesn't want to pay.
        if (!isOnTop.value) throw ended
        return parameters
      },
      success: confirm,
      fail: (failure) => $showToast(failureText(failure)),
    })
  }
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
