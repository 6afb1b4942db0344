import { shallowRef } from 'vue'
import { readStored, removeStored, store } from '@/platform/storage'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { Banner } from './BannerCarousel.vue'

/** Where banners show, by the name under which the last ones and the deployment's own are kept. */
const positions = { swiperImgList: 1, parkSwiperImgList: 3 }

/** The banners of a community, else those of the deployment. Until they have come, its last ones show. */
export function useBanners(position: keyof typeof positions = 'swiperImgList') {
  const ofDeployment = uniEnvConfigParams[position]
  const shown = shallowRef(readStored<readonly Banner[]>(position) ?? ofDeployment)
  /** The community has banners of its own. */
  const isCommunityCustomSwiperImg = shallowRef(false)
  let wantedId = ''

  async function load(communityId: string) {
    wantedId = communityId
    const { code, data } = await ask<Banner[]>(
      '/omMaterial/app/getOmMaterial',
      { promoteBitId: positions[position], communityId },
      { isShowLoading: false },
    )
    if (communityId !== wantedId || code !== 0) return
    isCommunityCustomSwiperImg.value = !!data?.length
    shown.value = data?.length ? data : ofDeployment
    store(position, shown.value)
  }

  /** Another community is on its way. */
  function clear() {
    wantedId = ''
    isCommunityCustomSwiperImg.value = false
    shown.value = ofDeployment
    removeStored(position)
  }

  return { shown, isCommunityCustomSwiperImg, load, clear }
}
