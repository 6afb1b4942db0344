// Starts a charge: the payment methods, and the request to the charger.
import { computed, ref } from 'vue'
import type { HomeRecord } from '@/records'
import { request, isAnswerLost, load } from '@/request'
import { openOrder } from './opening'
import { fetchRunningOrders, chargerTimeout, type ChargeOrder } from './orders'

const byStaff = { key: 'staff', value: '员工充电', payInfo: { payPlat: 3, payType: 3, payMode: 1 } }
const byWallet = { key: 'wallet', value: '余额付款', payInfo: { payPlat: 7, payType: 6 } }

/** The payment methods at the chargers of a community. Its charging staff can charge for free. */
export function usePayMethods() {
  const methods = ref<(typeof byStaff | typeof byWallet)[]>([])
  const chosen = ref('')
  let loading: Promise<unknown> | undefined

  async function read(communityId = '') {
    const { code, data } = await load<HomeRecord | undefined>(
      '/appHomePage/app/getHomePageData',
      { communityId, currPage: 1 },
      { hasCallback: true },
    )
    // Keep the known methods if reloading fails. Otherwise staff who charge for free would suddenly pay.
    if (code !== 0 && methods.value.length) return
    methods.value = data?.wyDept?.permAppChgManage ? [byStaff, byWallet] : [byWallet]
  }

  return {
    methods,
    /** Key of the selected method: the user's choice if it is still available, otherwise the first one. */
    method: computed({
      get: () => (methods.value.find(({ key }) => key === chosen.value) ?? methods.value[0])?.key ?? '',
      set: (key) => (chosen.value = key),
    }),
    load: (communityId?: string) => void (loading = read(communityId)),
    /** Request fields of the selected method. Waits until the methods have loaded. */
    async payInfo() {
      await loading
      return (methods.value.find(({ key }) => key === chosen.value) ?? methods.value[0]!).payInfo
    },
  }
}

export const tooLittleMoney = 110001

// Values of `mode`: charge until the battery is full, or for a number of hours.
const modes = { full: 2, timed: 1 }

// Ports where a charge may have started although no answer arrived. A second charge would cost extra. Requests under way
// don't belong here, as the user may start another charge at the next socket meanwhile.
const unconfirmed = new Set<string>()
const portKey = ({ devSn, port }: Pick<ChargeOrder, 'devSn' | 'port'>) => `${devSn}/${port}`

/**
 * Checks whether a charge has started although no answer arrived, and opens its order if `isHere()`. Returns false
 * only if it is certain that there is no such charge.
 */
export async function openUnconfirmedOrder(isHere: () => boolean) {
  if (!unconfirmed.size) return false
  const { code, data } = await fetchRunningOrders()
  const begun = data.find((order) => unconfirmed.has(portKey(order)))
  if (begun && isHere()) {
    unconfirmed.delete(portKey(begun))
    await openOrder(begun)
  }
  return code !== 0 || !!begun
}

interface Start {
  payInfo: Record<string, number>
  devSn: string
  port: number
  deviceId?: string
  communityId?: string
  /** 0 to charge until the battery is full. */
  hours: number
  carNo: string
}

async function start({ payInfo, devSn, hours, ...fields }: Start) {
  const answer = await request<{ order: ChargeOrder; isShowAd?: number }>(
    '/chgInfo/app/startCharge',
    {
      ...payInfo,
      ...fields,
      mode: hours ? modes.timed : modes.full,
      ...(hours && { chargeTimeSec: hours * 3600 }),
    },
    { timeout: chargerTimeout, hasCallback: true },
  )
  const key = portKey({ devSn, port: fields.port })
  if (isAnswerLost(answer.code)) unconfirmed.add(key)
  else unconfirmed.delete(key)
  return answer
}

// Requests that the charger hasn't answered yet, by port.
const underWay = new Map<string, ReturnType<typeof start>>()

/**
 * Starts a charge. Code 0 means that the charger is charging; the caller shows any refusal. If the user goes back and
 * starts again at the same port, both calls share one request, as a second charge would cost extra.
 */
export function startCharge(wanted: Start) {
  const key = portKey(wanted)
  const started = underWay.get(key) ?? start(wanted).finally(() => underWay.delete(key))
  underWay.set(key, started)
  return started
}
