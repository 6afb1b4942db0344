// The home data of a community: its menus, its switches and what the user may do there.
import { $editUserInfo, $getUserInfo, type HomeRecord } from '@/records'
import { requestWithoutNetworkError } from '@/request'

export const fetchHomeData = (communityId: string | number = '') =>
  requestWithoutNetworkError<HomeRecord>(
    '/appHomePage/app/getHomePageData',
    { communityId, currPage: 1, isForceLogin: false },
    { isShowLoading: false },
  )

/** The same for callers that want a promise of the data, which rejects with any other answer. */
export async function $getHomePageData(communityId?: string | number): Promise<HomeRecord> {
  const answer = await fetchHomeData(communityId)
  return answer.code === 0 ? answer.data : Promise.reject(answer)
}

/** Stores the switches of the home menu, if given, and returns the stored ones. */
export function $getStorageHomePageData(switches?: Record<string, unknown>): Record<string, unknown> {
  if (switches) $editUserInfo('newHomePageData', switches)
  return $getUserInfo()?.newHomePageData ?? {}
}
