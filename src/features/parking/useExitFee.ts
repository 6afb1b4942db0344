import { computed, ref, shallowRef } from 'vue'
import { onPullDownRefresh, onShow, useIsOpen, useQuery } from '@/navigation'
import {
  business,
  communityOf,
  fetchFeeByPlate,
  fetchSettings,
  keepFee,
  noCarInside,
  plateOf,
  scannedLane,
  storedFee,
  type ExitFee,
  type LaneParameters,
  type ParkingSettings,
} from './lane'

/**
 * What the car in the store owes, and the coupons chosen for it. The driver sees at once what the last page has
 * found; each choice of coupons is computed anew by the server.
 */
export function useExitFee({ onGone }: { onGone?: () => unknown } = {}) {
  const scanned = scannedLane()
  /** The scanned lane, else the one that a link names: never the barrier of one with the car park of the other. */
  const lane: LaneParameters = Object.keys(scanned).length ? scanned : useQuery()
  const fee = shallowRef<ExitFee>(storedFee() ?? { parkFee: 0 })
  const coupons = computed(() => (fee.value.coupons ?? []).filter(({ coupon }) => coupon))
  /** Their ids. */
  const chosen = ref<string[]>([])
  /** The chosen ones that this stay can use. */
  const helping = () => chosen.value.filter((id) => coupons.value.some(({ coupon }) => coupon.id === id))
  const settings = shallowRef<ParkingSettings>({})
  const minutes = computed(() => settings.value.payFreeMin ?? 15)
  const communityId = () => communityOf(fee.value, lane)

  let round = 0
  let hasChosen = false
  let running: Promise<void> | undefined
  /** The fee on the screen is the one for the chosen coupons. */
  let fits = true
  /** The driver has left: the store may hold another car by now. */
  const isOpen = useIsOpen()

  async function compute(own: number) {
    const couponIds = chosen.value.join()
    const { code, data } = await fetchFeeByPlate({
      carNo: plateOf(fee.value),
      communityId: communityId(),
      couponIds,
    })
    if (own !== round || !isOpen.value) return
    running = undefined
    if (onGone && (code === noCarInside || data?.businessCode === business.notInside)) return void onGone()
    if (!data) return
    fits = true
    fee.value = data
    keepFee(data)
    // One may have been used elsewhere meanwhile.
    if (helping().length < chosen.value.length) await choose(helping())
  }

  function requery() {
    fits = false
    running = compute(++round)
    return running
  }

  onPullDownRefresh(requery)
  // Who comes back may have paid meanwhile.
  onShow((returns) => returns && requery())

  /** Waits for the fee of the present choice, and asks again where that has failed. False while there is none. */
  async function settled(): Promise<boolean> {
    // Who pays has seen this fee: settings that come later don't change it.
    hasChosen = true
    const asked = round
    await running
    if (!isOpen.value) return false
    // The driver may have chosen again meanwhile.
    if (asked !== round) return settled()
    if (!fits) await requery()
    return fits
  }

  function choose(ids: string[]) {
    hasChosen = true
    chosen.value = ids
    return requery()
  }

  /** What was found takes the place of this fee: for the same car, which keeps its coupons, or for another. */
  async function show(found: ExitFee) {
    round++
    running = undefined
    fits = true
    fee.value = found
    chosen.value = helping()
    if (chosen.value.length) await requery()
  }

  async function loadSettings() {
    const { code, data } = await fetchSettings(communityId(), { method: 'POST', isShowLoading: false })
    if (code !== 0 || !data) return
    settings.value = data
    const uses = Number(data.isAutoUseCoupon)
    // The driver may have been quicker.
    if (hasChosen || !coupons.value.length || (uses !== 1 && uses !== 2)) return
    const ids = coupons.value.map(({ coupon }) => coupon.id)
    await choose(uses === 1 ? ids.slice(0, 1) : ids)
  }
  void loadSettings()

  return { lane, fee, coupons, chosen, minutes, communityId, requery, settled, choose, show }
}
