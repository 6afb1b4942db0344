// The home data of a community: its menus, its switches and what the user may do there.
import { $showToast } from '@/navigation'
import { $editUserInfo, $getUserInfo, type HomeRecord } from '@/records'
import { ask, noAnswer, notSignedIn, type AskOptions } from '@/request'

/** Tells the user of a refusal, unless `hasCallback` is set, but not of a lost connection: stored data is used then. */
export async function askQuietly<T>(path: string, data: Record<string, unknown>, options: AskOptions) {
  const reply = await ask<T>(path, data, { ...options, hasCallback: true })
  if (!options.hasCallback && ![0, noAnswer, notSignedIn].includes(reply.code)) $showToast(reply.msg)
  return reply
}

/** The home data of a community. Rejects with the server's answer if that isn't a success. */
export async function $getHomePageData(communityId: string | number = ''): Promise<HomeRecord> {
  const fields = { communityId, currPage: 1, isForceLogin: false }
  const reply = await askQuietly<HomeRecord>('/appHomePage/app/getHomePageData', fields, {
    isShowLoading: false,
  })
  return reply.code === 0 ? reply.data : Promise.reject(reply)
}

/** Stores the switches of the home menu, if given, and returns the stored ones. */
export function $getStorageHomePageData(switches?: Record<string, unknown>): Record<string, unknown> {
  if (switches) $editUserInfo('newHomePageData', switches)
  return $getUserInfo()?.newHomePageData ?? {}
}
