// The charging site that an operator looks after. All of the back office speaks for it, whatever community the rest of
// the app works for meanwhile.
import { onShow } from '@/navigation'
import { $editUserInfo, $getUserInfo, currentCommunity, type Community, type HomeRecord } from '@/records'
import { ask, type AskOptions } from '@/request'

export const chargingSite = () => $getUserInfo()?.chargingSite ?? currentCommunity()
export const enterSite = (site?: Community) => $editUserInfo('chargingSite', site)

/** The calling page keeps to its site, also when the user returns from looking after another one. */
export function useSite() {
  const site = chargingSite()
  onShow((returns) => returns && enterSite(site))
  return site
}

export const post = { method: 'POST' }
/** For what shows by itself that it waits. */
export const quietly = { isShowLoading: false }

/** Lets a request speak for the site. */
export function forSite(site = chargingSite()): AskOptions {
  const { id = '', companyId = '' } = site ?? {}
  return { header: { communityId: String(id), companyId: String(companyId) } }
}

/** What goes on after the user has left the page names its `site`. */
export const askAtSite = <Data>(
  path: string,
  data: Record<string, unknown> = {},
  options: AskOptions = {},
  site = chargingSite(),
) => ask<Data>(path, { ...data, communityId: site?.id }, { ...options, ...forSite(site) })

export const fetchSites = () => ask<Community[]>('/sqCommunity/app/getChgDeptCommunityList', {}, quietly)

/** What the operator may do there. */
export const fetchSiteHome = () =>
  askAtSite<HomeRecord>('/appHomePage/app/getHomePageData', { currPage: 1 }, quietly)
