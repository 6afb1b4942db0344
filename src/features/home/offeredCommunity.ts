import { fetchCommunityOf } from '@/common/places'
import { $t } from '@/locale'
import { showModal } from '@/navigation'

/** Whether the user wants to go on in the community that a link names. */
export async function isChosen(communityId: string) {
  const { data } = await fetchCommunityOf(communityId)
  return !!data && showModal({ title: $t('choose_community', '选择小区'), content: data.name })
}
