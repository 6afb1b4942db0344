import { shallowRef } from 'vue'
import { askQuietly } from '@/common/homeData'
import { readStored, removeStored, store } from '@/platform/storage'
import { uniEnvConfigParams } from '@/settings'
import type { Banner } from './BannerCarousel.vue'

/** Where banners show, by the name under which the last ones and the deployment's own are kept. */
const positions = { swiperImgList: 1, parkSwiperImgList: 3 }

/**
 * The banners of a community, else those of the deployment. Until they have come, its last ones show, or nothing is known.
 */
export function useBanners(position: keyof typeof positions = 'swiperImgList') {
  const ofDeployment: readonly Banner[] = uniEnvConfigParams[position]
  const untilKnown = ofDeployment.length ? ofDeployment : undefined
  const shown = shallowRef(readStored<readonly Banner[]>(position) ?? untilKnown)
  /** The community has banners of its own. */
  const isCommunityCustomSwiperImg = shallowRef(false)
  let wantedId = ''

  async function load(communityId: string) {
    wantedId = communityId
    const { code, data } = await askQuietly<Banner[]>(
      '/omMaterial/app/getOmMaterial',
      { promoteBitId: positions[position], communityId },
      { isShowLoading: false },
    )
    if (communityId !== wantedId) return
    if (code !== 0) return void (shown.value ??= [])
    isCommunityCustomSwiperImg.value = !!data?.length
    shown.value = data?.length ? data : ofDeployment
    store(position, shown.value)
  }

  /** Another community is on its way. */
  function clear() {
    wantedId = ''
    isCommunityCustomSwiperImg.value = false
    shown.value = untilKnown
    removeStored(position)
  }

  return { shown, isCommunityCustomSwiperImg, load, clear }
}
