// The charging site that an operator looks after. All of the back office speaks for it, whatever community the rest of
// the app works for meanwhile.
import { openPage } from '@/navigation'
import { $editUserInfo, $getUserInfo, currentCommunity, type Community, type HomeRecord } from '@/records'
import { ask, type AskOptions } from '@/request'

export const chargingSite = () => $getUserInfo()?.chargingSite ?? currentCommunity()

export function enterSite(site: Community) {
  $editUserInfo('chargingSite', site)
  return openPage('/sub-package/pages/charge/charge')
}

export const fetchSites = () =>
  ask<Community[]>('/sqCommunity/app/getChgDeptCommunityList', {}, { isShowLoading: false })

export function askAtSite<Data>(path: string, data: Record<string, unknown> = {}, options: AskOptions = {}) {
  const { id = '', companyId = '' } = chargingSite() ?? {}
  const header = { communityId: String(id), companyId: String(companyId) }
  return ask<Data>(path, { ...data, communityId: id }, { ...options, header })
}

export const post = { method: 'POST' }
/** For what shows by itself that it waits. */
export const quietly = { isShowLoading: false }

/** What the operator may do there. */
export const fetchSiteHome = () =>
  askAtSite<HomeRecord>('/appHomePage/app/getHomePageData', { currPage: 1 }, quietly)
