// The charging site that an operator manages. All back-office pages use it, even if the current community changes
// in the meantime.
import { onShow } from '@/navigation'
import { $editUserInfo, $getUserInfo, currentCommunity, type Community, type HomeRecord } from '@/records'
import { request, load, type RequestOptions } from '@/request'

export const chargingSite = () => $getUserInfo()?.chargingSite ?? currentCommunity()
export const enterSite = (site?: Community) => $editUserInfo('chargingSite', site)

/**
 * The site of the calling page. It is selected again when the user returns from a page of another site: call this before
 * `useList` or `useRecord`, which reload then.
 */
export function usePageSite() {
  const site = chargingSite()
  onShow((returns) => returns && enterSite(site))
  return site
}

/** The request options that select a site. */
export function forSite(site = chargingSite()): RequestOptions {
  const { id = '', companyId = '' } = site ?? {}
  return { header: { communityId: String(id), companyId: String(companyId) } }
}

/** Like `request`, for a site. Pass `site` if the user may have left the page by then. */
export const requestAtSite = <Data>(
  path: string,
  data: Record<string, unknown> = {},
  options: RequestOptions = {},
  site = chargingSite(),
) => request<Data>(path, { ...data, communityId: site?.id }, { ...options, ...forSite(site) })

/** Like `load`, for a site. */
export const loadAtSite = <Data>(
  path: string,
  data?: Record<string, unknown>,
  options?: RequestOptions,
  site?: Community,
) => requestAtSite<Data>(path, data, { ...options, isShowLoading: false }, site)

export const fetchSites = () => load<Community[]>('/sqCommunity/app/getChgDeptCommunityList')

/** The home data of the site, with the operator's permissions. */
export const fetchSiteHomeData = () =>
  loadAtSite<HomeRecord>('/appHomePage/app/getHomePageData', { currPage: 1 })
