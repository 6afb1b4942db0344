import { computed, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onShow, useIsAlive, useQuery } from '@/navigation'
import {
  business,
  communityOf,
  fetchFeeByPlate,
  fetchSettings,
  storeFee,
  noCarInside,
  plateOf,
  scannedLane,
  storedFee,
  type ExitFee,
  type LaneParameters,
  type ParkingSettings,
} from './lane'

/**
 * The fee of the car in the store, and the coupons chosen for it. The page starts with the fee that the last page has
 * found; the server calculates it again whenever the driver changes the coupons.
 */
export function useExitFee({ onGone }: { onGone?: () => unknown } = {}) {
  const scanned = scannedLane()
  // The scanned lane, or else the one in the link. Never mix their values: that could open a wrong barrier.
  const lane: LaneParameters = Object.keys(scanned).length ? scanned : useQuery()
  const fee = shallowRef<ExitFee>(storedFee() ?? { parkFee: 0 })
  const coupons = computed(() => (fee.value.coupons ?? []).filter(({ coupon }) => coupon))
  // The ids of the chosen coupons.
  const chosen = ref<string[]>([])
  // The chosen coupons that are still valid for this stay.
  const validIds = () => chosen.value.filter((id) => coupons.value.some(({ coupon }) => coupon.id === id))
  const settings = shallowRef<ParkingSettings>({})
  const minutes = computed(() => settings.value.payFreeMin ?? 15)
  const communityId = () => communityOf(fee.value, lane)

  let round = 0
  let hasChosen = false
  let pendingFee: Promise<void> | undefined
  // Whether the fee on screen takes the chosen coupons into account.
  let isFeeCurrent = true
  // Once the driver has left the page, the store may hold another car, which a late answer must not replace.
  const isAlive = useIsAlive()

  async function compute(own: number) {
    const couponIds = chosen.value.join()
    const { code, data } = await fetchFeeByPlate({
      carNo: plateOf(fee.value),
      communityId: communityId(),
      couponIds,
    })
    if (own !== round || !isAlive.value) return
    if (onGone && (code === noCarInside || data?.businessCode === business.notInside)) return void onGone()
    if (!data) return
    isFeeCurrent = true
    fee.value = data
    storeFee(data)
    // A chosen coupon may have been used elsewhere in the meantime.
    if (validIds().length < chosen.value.length) await choose(validIds())
  }

  function requery() {
    isFeeCurrent = false
    pendingFee = compute(++round)
    return pendingFee
  }

  // The driver may have paid before coming back to this page, or a shop may have given them a coupon.
  async function reload() {
    await requery()
    await chooseAutomatically()
  }
  onPullDownRefresh(reload)
  onShow((returns) => returns && reload())

  /** Waits for the fee with the chosen coupons, and retries once if that failed. False if there still is none. */
  async function waitForFee() {
    // The driver is about to pay the fee on screen: settings that load later must not change the coupons.
    hasChosen = true
    await pendingFee
    if (!isAlive.value) return false
    if (!isFeeCurrent) await requery()
    return isFeeCurrent
  }

  function choose(ids: string[]) {
    hasChosen = true
    chosen.value = ids
    return requery()
  }

  /** Shows another fee, for the same or another car. The chosen coupons stay if they are valid for it. */
  async function show(newFee: ExitFee) {
    round++
    // The payment needn't wait for an earlier request, which may have got lost.
    pendingFee = undefined
    isFeeCurrent = true
    fee.value = newFee
    chosen.value = validIds()
    if (chosen.value.length) await requery()
  }

  /** Uses the first coupon or all of them, as the car park wants it, unless the driver has chosen some. */
  async function chooseAutomatically() {
    const ids = coupons.value.map(({ coupon }) => coupon.id)
    // A later coupon doesn't replace the first one, which may take more off.
    const first = chosen.value.length ? chosen.value : ids.slice(0, 1)
    const automatic = { 1: first, 2: ids }[Number(settings.value.isAutoUseCoupon)]
    if (hasChosen || !automatic || automatic.join() === chosen.value.join()) return
    chosen.value = automatic
    await requery()
  }

  async function loadSettings() {
    const { code, data } = await fetchSettings(communityId(), { method: 'POST', isShowLoading: false })
    if (code !== 0 || !data) return
    settings.value = data
    await chooseAutomatically()
  }
  void loadSettings()

  return { lane, fee, coupons, chosen, minutes, communityId, requery, waitForFee, choose, show }
}
