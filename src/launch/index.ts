import {
  goBack,
  openAddressAndDropTaps,
  readAddress,
  readRecord,
  registerPages,
  restartAt,
  setHome,
  type OpenMode,
} from '@/navigation'
import { forgetLaunchAddress, isFreshStart, launchAddress, onBackKey, onLinkOpened } from '@/platform/app'
import { setTabSyncRule, openStore, readStored, store } from '@/platform/storage'
import { readSystem } from '@/platform/system'
import { $getUserToken, communityFields, endsAt, rebuildAppInfo, endRecords } from '@/records'
import { onSignInExpired } from '@/request'
import { closeUsersPages } from './closeUsersPages'
import { setLanguageFromPhone } from './language'
import { firstPages, otherPages } from './pages'
import { askConsent } from './privacy'

/** Prepares everything that the first page needs. */
export async function prepare() {
  await openStore()
  await askConsent()
  rebuildAppInfo(await readSystem())
  registerPages(firstPages, otherPages)
  await setLanguageFromPhone()
}

/**
 * Opens the page of a link from outside. For signed-in users only once: a reloaded or restored tab starts at the main
 * page. Without an account, such as a visitor's at a door, there is no other page to return to.
 */
async function followLink(link: string, mode?: OpenMode) {
  // Pages store some of the link's values: a huge one could fill the browser's storage, and no sign-in would last.
  if (link.length > 20_000) return false
  // Another app may pass data along, such as the code of a charger or a shared space. The page reads it from the link;
  // it is stored only for users who must sign in first, since it would otherwise decide what a later tap opens.
  const extraData = readRecord<Record<string, unknown>>(readAddress(link).query.extraData)
  store('extraData', !$getUserToken() && extraData && typeof extraData === 'object' ? extraData : undefined)
  const opened = await openAddressAndDropTaps(link, mode)
  if ($getUserToken()) forgetLaunchAddress()
  return opened
}

/**
 * Decides what this browser tab stores when another one changes a record. Each tab keeps its own community and
 * everything that belongs to it: otherwise a page could show one community and act for another. Where this tab has no
 * such record, it stores null, so that a sign-out still removes it.
 */
function syncFromTab(key: string, text: string | null) {
  if (text && endsAt('tab', key)) return JSON.stringify(readStored(key)) ?? 'null'
  const own = key === 'userInfo' && $getUserToken() && readStored('userInfo')
  if (!own) return text
  if (!text) {
    // The open pages show the former user's data. The main page leads on to the sign-in page, unless the user has signed
    // in again by now: a tab that was asleep learns of both at once. If it can't be loaded, open the sign-in page.
    void restartAt('/pages/main/main').then((opened) => opened || restartAt('/sub-package/pages/login/login'))
    return text
  }
  if (!own.currentCommunity && !own.chargingSite) return text
  const kept = Object.fromEntries(communityFields.map((field) => [field, own[field]]))
  return JSON.stringify({ ...JSON.parse(text), ...kept })
}

/** Opens the page of the link that started the app, otherwise the main page or, without a sign-in, the sign-in page. */
export async function openFirstPage() {
  void onBackKey(goBack)
  setHome(() => ($getUserToken() ? '/pages/main/main' : undefined))
  void onLinkOpened((link) => void followLink(link))
  setTabSyncRule(syncFromTab)
  onSignInExpired(closeUsersPages)
  endRecords('load')
  const link = launchAddress()
  const startsApp = isFreshStart() && !link ? 1 : undefined
  if (startsApp) endRecords('start')
  if (link && (await followLink(link, 'reLaunch'))) return
  if ($getUserToken()) await restartAt('/pages/main/main', { startsApp })
  else await restartAt('/sub-package/pages/login/login')
}
