// The charging site that an operator looks after. All of the back office speaks for it, whatever community the rest of
// the app works for meanwhile.
import { $editUserInfo, $getUserInfo, currentCommunity, type Community, type HomeRecord } from '@/records'
import { ask, type AskOptions } from '@/request'

export const chargingSite = () => $getUserInfo()?.chargingSite ?? currentCommunity()
export const enterSite = (site?: Community) => $editUserInfo('chargingSite', site)

export const post = { method: 'POST' }
/** For what shows by itself that it waits. */
export const quietly = { isShowLoading: false }

/** Lets a request speak for the site. */
export function forSite(): AskOptions {
  const { id = '', companyId = '' } = chargingSite() ?? {}
  return { header: { communityId: String(id), companyId: String(companyId) } }
}

export const askAtSite = <Data>(path: string, data: Record<string, unknown> = {}, options: AskOptions = {}) =>
  ask<Data>(path, { ...data, communityId: chargingSite()?.id }, { ...options, ...forSite() })

export const fetchSites = () => ask<Community[]>('/sqCommunity/app/getChgDeptCommunityList', {}, quietly)

/** What the operator may do there. */
export const fetchSiteHome = () =>
  askAtSite<HomeRecord>('/appHomePage/app/getHomePageData', { currPage: 1 }, quietly)
