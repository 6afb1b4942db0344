// Opens pages, web addresses and the shops' own apps.
import {
  openAddress,
  openPage,
  openAddressAndDropTaps,
  setPageTitle,
  showModal,
  writeAddress,
  type OpenMode,
} from '@/navigation'
import { callPhone, hasApp, openOutside } from '@/platform/apps'
import { $showLog } from '@/platform/log'
import { phoneSystem } from '@/platform/shell'
import { uniEnvConfigParams } from '@/settings'
import { $replaceText } from './edition'

/** Opens a page on top of the current one, by its path and query. */
export const $navigateTo = (address: string) => openAddress(address)

/** Opens a page on top of the current one, in its place ("redirectTo"), or as the only one ("reLaunch"). */
export const $goNavigateToUrl = (address: string, mode?: OpenMode | '') =>
  openAddress(address, mode || 'navigateTo')

/** Sets the page's title, with an office park's words if the community is one. */
export const $setTitle = (title: string) => setPageTitle($replaceText(title))

const scheme = /^https?:\/\//i
const withoutScheme = /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/

/** Shows a web address inside the app. An address that begins with "/" is on the app's own server. */
export async function $goOutsideChain(url: string) {
  if (!scheme.test(url) && !url.startsWith('/')) return
  await openPage('/public-page/pages/outside-chain-show-page/outsideChainShowPage', { url })
}

async function openBrowser(link: string) {
  if (!scheme.test(link) || !(await openOutside(link))) $showLog('browser not opened')
}

async function openJingdong(link: string) {
  const app = { packageName: 'com.jingdong.app.mall', scheme: 'openApp.jdMobile://' }
  const params = { category: 'jump', des: 'getCoupon', url: link.replace(scheme, '') }
  const appLink = `${app.scheme}virtual?params=${encodeURIComponent(JSON.stringify(params))}`
  if (!(await hasApp(app)) || !(await openOutside(appLink))) await openBrowser(link)
}

async function openShopApp(appLink: string, link: string) {
  if (appLink && (await openOutside(appLink))) return
  const content = '本机未检测到对应客户端，是否打开浏览器访问页面？'
  if (await showModal({ content })) await openBrowser(link)
}

const [jingdong, pinduoduo, taobao] = [1, 2, 3] as const

function shopOf(link: string) {
  if (/jingdong|jd/.test(link)) return jingdong
  if (link.includes(uniEnvConfigParams.pinduoduoDomainWord) || link.includes('duoduo')) return pinduoduo
  return link.includes('taobao') ? taobao : undefined
}

/**
 * Opens a link from the server or from a text: a shop's link in the shop's app, any other web address inside the app,
 * or a page. `shop` is the server's code for the shop; without it, the link itself tells.
 */
export async function $jumpLink(link?: string | null, shop?: number | null) {
  link = link?.trim()
  if (!link) return
  if (/^tel:/i.test(link)) return callPhone(link.slice(4))
  if (withoutScheme.test(link)) link = `https://${link}`
  shop ??= shopOf(link)
  if (shop === jingdong) return openJingdong(link)
  if (shop === pinduoduo) return openShopApp(phoneSystem === 'android' ? `pinduoduo://${link}` : '', link)
  if (shop === taobao) return openShopApp(scheme.test(link) ? link.replace(scheme, 'taobao://') : '', link)
  if (scheme.test(link)) await openAddressAndDropTaps(writeAddress('/pages/to-link/to-link', { url: link }))
  else if (link.includes('pages')) await openAddressAndDropTaps(link)
}
