// The home data of a community: its menus, its switches and what the user may do there.
import { $editUserInfo, $getUserInfo, type HomeRecord } from '@/records'
import { requestWithoutNetworkError } from '@/request'

/** The home data of a community. Rejects with the server's answer if that isn't a success. */
export async function $getHomePageData(communityId: string | number = ''): Promise<HomeRecord> {
  const fields = { communityId, currPage: 1, isForceLogin: false }
  const reply = await requestWithoutNetworkError<HomeRecord>('/appHomePage/app/getHomePageData', fields, {
    isShowLoading: false,
  })
  return reply.code === 0 ? reply.data : Promise.reject(reply)
}

/** Stores the switches of the home menu, if given, and returns the stored ones. */
export function $getStorageHomePageData(switches?: Record<string, unknown>): Record<string, unknown> {
  if (switches) $editUserInfo('newHomePageData', switches)
  return $getUserInfo()?.newHomePageData ?? {}
}
