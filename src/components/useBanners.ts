import { shallowRef } from 'vue'
import { readStored, removeStored, store } from '@/platform/storage'
import { requestWithoutNetworkError } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { Banner } from './BannerCarousel.vue'

/** The server's numbers for the places with banners. Storage and settings use the same keys. */
const positions = { swiperImgList: 1, parkSwiperImgList: 3 }

/** The banners of a community, or else those of the deployment. Until they have loaded, the last stored ones show. */
export function useBanners(position: keyof typeof positions = 'swiperImgList') {
  const ofDeployment: readonly Banner[] = uniEnvConfigParams[position]
  const initialBanners = ofDeployment.length ? ofDeployment : undefined
  const shown = shallowRef(readStored<readonly Banner[]>(position) ?? initialBanners)
  /** Whether the community has its own banners. */
  const isCommunityCustomSwiperImg = shallowRef(false)
  let wantedId = ''

  async function load(communityId: string) {
    wantedId = communityId
    const { code, data } = await requestWithoutNetworkError<Banner[]>(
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

  /** Call this when the user switches to another community, before `load`. */
  function clear() {
    wantedId = ''
    isCommunityCustomSwiperImg.value = false
    shown.value = initialBanners
    removeStored(position)
  }

  return { shown, isCommunityCustomSwiperImg, load, clear }
}
