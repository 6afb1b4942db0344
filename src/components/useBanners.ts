import { shallowRef } from 'vue'
import { readStored, store } from '@/platform/storage'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { Banner } from './BannerCarousel.vue'

/** Where banners show, by the name under which the last ones and the deployment's own are kept. */
const positions = { swiperImgList: 1, parkSwiperImgList: 3 }

/** The banners of a community, else those of the deployment. Until they have come, the last ones show. */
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
    if (communityId !== wantedId) return
    const own = code === 0 && data?.length ? data : undefined
    isCommunityCustomSwiperImg.value = !!own
    shown.value = own ?? ofDeployment
    if (code === 0) store(position, shown.value)
  }

  return { shown, isCommunityCustomSwiperImg, load }
}
