// What begins a charge: who pays, and what the charger is told.
import { computed, ref } from 'vue'
import { $getUserInfo, type HomeRecord } from '@/records'
import { ask, isLost, noAnswer, notSignedIn } from '@/request'
import { openOrder } from './opening'
import { fetchRunningOrders, patience, type ChargeOrder } from './orders'

const byStaff = { key: 'staff', value: '员工充电', payInfo: { payPlat: 3, payType: 3, payMode: 1 } }
const byWallet = { key: 'wallet', value: '余额付款', payInfo: { payPlat: 7, payType: 6 } }

/** The ways to pay at the chargers of a community. Its charging staff may charge without paying. */
export function usePayMethods() {
  const methods = ref<(typeof byStaff | typeof byWallet)[]>([])
  const chosen = ref('')
  let reading: Promise<unknown> | undefined

  async function read(communityId = '') {
    const { code, data } = await ask<HomeRecord | undefined>(
      '/appHomePage/app/getHomePageData',
      { communityId, currPage: 1 },
      { isShowLoading: false, hasCallback: true },
    )
    // Who was offered to charge without paying doesn't pay because this can't be read again.
    if (code !== 0 && methods.value.length) return
    methods.value = data?.wyDept?.permAppChgManage ? [byStaff, byWallet] : [byWallet]
  }

  return {
    methods,
    /** The key of the one that counts: the user's choice as long as it is offered, else the first. */
    method: computed({
      get: () => (methods.value.find(({ key }) => key === chosen.value) ?? methods.value[0])?.key ?? '',
      set: (key) => (chosen.value = key),
    }),
    load: (communityId?: string) => void (reading = read(communityId)),
    /** Its fields, once it is known which ways there are. */
    async payInfo() {
      await reading
      return (methods.value.find(({ key }) => key === chosen.value) ?? methods.value[0]!).payInfo
    },
  }
}

export const tooLittleMoney = 110001

/** How long to charge: until the battery is full, or a number of hours. */
const modes = { full: 2, timed: 1 }

/** The ports at which a charge may have begun unheard, by their users. Another one beside it would cost as well. */
const unheard = new Set<string>()
const place = ({ devSn, port }: Pick<ChargeOrder, 'devSn' | 'port'>) =>
  `${$getUserInfo()?.id}/${devSn}/${port}`

/** Opens a charge that has begun unheard after all, for who still wants it. False when it is known that none has. */
export async function openUnheard(isWanted: () => boolean) {
  if (!unheard.size) return false
  const { code, data } = await fetchRunningOrders()
  const begun = data.find((order) => unheard.has(place(order)))
  if (begun && isWanted()) {
    unheard.delete(place(begun))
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
  /** 0: until the battery is full. */
  hours: number
  carNo: string
}

async function start({ payInfo, devSn, hours, ...fields }: Start) {
  const own = place({ devSn, port: fields.port })
  // At once: who steps back now, and starts elsewhere, may have begun this one.
  unheard.add(own)
  const answer = await ask<{ order: ChargeOrder; isShowAd?: number }>(
    '/chgInfo/app/startCharge',
    {
      ...payInfo,
      ...fields,
      mode: hours ? modes.timed : modes.full,
      ...(hours && { chargeTimeSec: hours * 3600 }),
    },
    { timeout: patience, hasCallback: true },
  )
  // It has begun, and is found among those that run.
  if (answer.code === 0 && !answer.data?.order) return { ...answer, code: noAnswer }
  // Who has signed out meanwhile hears nothing either.
  if (!isLost(answer.code) && answer.code !== notSignedIn) unheard.delete(own)
  return answer
}

/** Those that the charger hasn't answered yet, by their ports. */
const underWay = new Map<string, ReturnType<typeof start>>()

/**
 * Done means that the charger charges. The caller tells the user of a refusal. Who has stepped back and starts again
 * waits for the same answer: a second start could cost as well.
 */
export function startCharge(wanted: Start) {
  const own = place(wanted)
  const started = underWay.get(own) ?? start(wanted).finally(() => underWay.delete(own))
  underWay.set(own, started)
  return started
}
