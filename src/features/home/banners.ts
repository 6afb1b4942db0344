import { shallowRef } from 'vue'
import type { Banner } from '@/components/BannerCarousel.vue'
import { readStored, store } from '@/platform/storage'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The banners of a community, else those of the deployment. Until they have come, the last ones show. */
export function useBanners() {
  const { swiperImgList } = uniEnvConfigParams
  const shown = shallowRef(readStored<readonly Banner[]>('swiperImgList') ?? swiperImgList)
  /** The community has banners of its own. */
  const isCommunityCustomSwiperImg = shallowRef(false)
  let wantedId = ''

  async function load(communityId: string) {
    wantedId = communityId
    const { code, data } = await ask<Banner[]>(
      '/omMaterial/app/getOmMaterial',
      { promoteBitId: 1, communityId },
      { isShowLoading: false },
    )
    if (communityId !== wantedId) return
    const own = code === 0 && data?.length ? data : undefined
    isCommunityCustomSwiperImg.value = !!own
    shown.value = own ?? swiperImgList
    if (code === 0) store('swiperImgList', shown.value)
  }

  return { shown, isCommunityCustomSwiperImg, load }
}
