// The charging site that an operator manages. All back-office pages use it, even if the current community changes
// in the meantime.
import { onShow } from '@/navigation'
import { $editUserInfo, $getUserInfo, currentCommunity, type Community, type HomeRecord } from '@/records'
import { request, load, type RequestOptions } from '@/request'

export const chargingSite = () => $getUserInfo()?.chargingSite ?? currentCommunity()
export const enterSite = (site?: Community) => $editUserInfo('chargingSite', site)

/** The site of the calling page. It is selected again when the user returns from a page of another site. */
export function usePageSite() {
  const site = chargingSite()
  onShow((returns) => returns && enterSite(site))
  return site
}

export const post = { method: 'POST' }
/** For pages that have their own loading indicator. */
export const quietly = { isShowLoading: false }

/** The request options that select a site. */
export function forSite(site = chargingSite()): RequestOptions {
  const { id = '', companyId = '' } = site ?? {}
  return { header: { communityId: String(id), companyId: String(companyId) } }
}

/** Sends a request for a site. Pass `site` if the user may have left the page by then. */
export const askAtSite = <Data>(
  path: string,
  data: Record<string, unknown> = {},
  options: RequestOptions = {},
  site = chargingSite(),
) => request<Data>(path, { ...data, communityId: site?.id }, { ...options, ...forSite(site) })

export const fetchSites = () => load<Community[]>('/sqCommunity/app/getChgDeptCommunityList')

/** The home data of the site, with the operator's permissions. */
export const fetchSiteHomeData = () =>
  askAtSite<HomeRecord>('/appHomePage/app/getHomePageData', { currPage: 1 }, quietly)
