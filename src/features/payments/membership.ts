// The ad-free membership.
import { orderFrom, pay, type PayRequest } from '@/common/pay'
import type { Rows } from '@/components'
import { $getUserInfo, $getUserToken, currentCommunity } from '@/records'
import { listOf, load } from '@/request'

export interface Package {
  id: string | number
  name: string
  /** In yuan. */
  fee: string
  /** The server's codes for how long the membership lasts (`timeType`) and who it is for (`type`). */
  timeType: string | number
  type: string | number
}

export interface Membership {
  /** 1 while it is active. */
  status?: number
  periodOfValidity?: string
}

export const fetchPackages = () => listOf(load<Package[]>('/appMemberPackage/app/geAppMemberPackage'))

export const fetchMembership = () =>
  load<Membership>('/appMember/web/getByPhone', { phone: $getUserInfo()?.phone })

/** Loads the date until which the membership would last if the user bought the package now. */
export const fetchExpiryDate = ({ timeType }: Package) =>
  load<string>('/appMemberPackage/app/initializationValidityPeriod', { type: timeType })

export interface PackageBought {
  /** 0: for one person, otherwise for a family. */
  type: number
  name: string
  paymentAmount: string
  appMemberTakeEffectTime?: string
  appMemberBecomeDueTime?: string
  payTime?: string
  orderId: string
}

export const fetchPackagesBought = (currPage: number) =>
  load<Rows<PackageBought>>(
    '/appMemberPayRecord/app/getListByPage',
    { currPage, pageSize: 10, communityId: '' },
    { method: 'POST' },
  )

/** The purchase that the app hands over to the payment page of the companion mini-program. */
export interface PackagePurchase {
  payMode?: number
  payPlat?: number
  payScene?: number
  payType?: number
  paymentAmount?: string
  timeType?: string | number
  type?: string | number
  chargeName?: string
  /** 0 charging, 1 membership, otherwise parking. */
  businessType?: number
  communityId?: string
  accessToken?: string
}

export const purchaseOf = ({ fee, name, timeType, type }: Package): PackagePurchase => ({
  payMode: 4,
  payPlat: 1,
  payScene: 14,
  payType: 1,
  paymentAmount: fee,
  timeType,
  type,
  chargeName: name,
  businessType: 1,
  communityId: currentCommunity()?.id,
  accessToken: $getUserToken(),
})

export const payPackage = (purchase: PackagePurchase, callbacks: Pick<PayRequest, 'success' | 'fail'>) =>
  pay({
    ...callbacks,
    payPlat: 1,
    // The same for all packages, so that `pay` warns before a second purchase: there are no refunds, and the server may
    // take a moment to show the membership.
    paidItemId: 'membership',
    beforePay: orderFrom(
      '/appMemberPayRecord/app/pay',
      { ...purchase },
      { method: 'GET', noAnswerText: '充值余额网络超时' },
    ),
  })
