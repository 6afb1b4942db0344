import type { Ref } from 'vue'
import { fetchOwnCommunities } from '@/common/places'
import { $t } from '@/locale'
import { showModal } from '@/navigation'
import { $editUserInfo } from '@/records'

/** If the user belongs to the community that a link names, asks them whether to switch to it. */
export async function isWanted(communityId: string, isOnTop: Readonly<Ref<boolean>>) {
  const { data } = await fetchOwnCommunities()
  const community = data.find(({ id }) => String(id) === communityId)
  if (!community || !isOnTop.value) return false
  const isYes = await showModal({ title: $t('choose_community', '选择小区'), content: community.name })
  if (isYes) $editUserInfo('currentCommunity', community)
  return isYes
}
