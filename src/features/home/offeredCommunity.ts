import type { Ref } from 'vue'
import { fetchOwnCommunities } from '@/common/places'
import { $t } from '@/locale'
import { showModal } from '@/navigation'
import { enterCommunity } from '@/records'

/**
 * If the user belongs to the community that a link names, asks them whether to switch to it. The caller then loads its
 * data.
 */
export async function askToSwitchCommunity(communityId: string, isHere: Readonly<Ref<boolean>>) {
  const { data } = await fetchOwnCommunities()
  const community = data.find(({ id }) => String(id) === communityId)
  if (!community || !isHere.value) return false
  const isConfirmed = await showModal({ title: $t('choose_community', '选择小区'), content: community.name })
  if (isConfirmed) enterCommunity(community)
  return isConfirmed
}
