import { watch } from 'vue'
import {
  goBack,
  openUnasked,
  readAddress,
  readRecord,
  registerPages,
  restartAt,
  setHome,
  type OpenMode,
} from '@/navigation'
import { forgetLaunchAddress, isStartedByUser, launchAddress, onBackKey, onLinkOpened } from '@/platform/app'
import { adoptBy, openStore, readStored, removeStored, store } from '@/platform/storage'
import { readSystem } from '@/platform/system'
import { appVisible } from '@/platform/visibility'
import { $getUserToken, rebuildAppInfo, type UserRecord } from '@/records'
import { onSignInExpired } from '@/request'
import { chooseLanguage } from './language'
import { firstPages, otherPages } from './pages'
import { askConsent } from './privacy'

/** Everything that must stand before the first page shows. */
export async function prepare() {
  await openStore()
  await askConsent()
  rebuildAppInfo(await readSystem())
  registerPages(firstPages, otherPages)
  await chooseLanguage()
}

/**
 * Opens the page of a link from outside, once: a tab that is loaded anew or restored begins at the main page. Only
 * somebody without an account, such as a visitor at a door, has no other page to return to.
 */
async function followLink(link: string, mode?: OpenMode) {
  // Pages keep some of its values: a stranger's could take all the room that a browser has, and no sign-in would last.
  if (link.length > 20_000) return false
  // What the other app has sent along, the code of a charger or of a shared space, is for the page that the link opens.
  // Only who has to sign in first finds it afterwards: it would else decide what a later tap opens.
  const handed = readRecord<unknown>(readAddress(link).query.extraData)
  store('extraData', !$getUserToken() && handed && typeof handed === 'object' ? handed : undefined)
  const opened = await openUnasked(link, mode)
  if ($getUserToken()) forgetLaunchAddress()
  return opened
}

/** Or began, as a tab in the background may. */
let leftAt = Date.now()
/** The pages that are open hold the keys of doors, and doors that the phone has kept serve for seven days. */
function lookAfterReturn(isVisible: boolean) {
  if (!isVisible) return void (leftAt = Date.now())
  const away = Date.now() - leftAt
  if (!$getUserToken() || away < 60_000) return
  if (away > 7 * 24 * 3600_000) void restartAt('/pages/main/main')
  else void import('./signInCheck').then(({ checkSignIn }) => checkSignIn()).catch(() => {})
}

/** What the user has scanned here, a barrier or a door, and what they may do as staff. */
const ownOfTab = ['urlData', 'parkDevice', 'parkInfo', 'getCarOut', 'pxyDevInfo', 'home-wyDept']

let refused: string
/**
 * What a tab takes over when another one changes a record. Each keeps its own community, and what belongs to that: what
 * shows one would else act for the other. What this one hasn't is null, and goes with the sign-in all the same.
 */
function adoptRecord(key: string, text: string | null) {
  if (text && ownOfTab.includes(key)) return JSON.stringify(readStored(key)) ?? 'null'
  const own = $getUserToken() && readStored<UserRecord>(key)
  if (!own) return text
  if (!text) {
    // What stands here is the former user's, and somebody else may sign in there next. The main page may not load.
    if (key === 'userInfo')
      void restartAt('/pages/main/main').then(
        (opened) => opened || restartAt('/sub-package/pages/login/login'),
      )
    return text
  }
  if (['communityId', 'homeInfo'].includes(key)) return JSON.stringify(own)
  const { currentCommunity, chargingSite, functionConfig, industryType, ifDevManage } = own
  if (key !== 'userInfo') return text
  const user = JSON.parse(text) as UserRecord
  // A sign-out comes before the next user. What comes without one was kept late by a tab that had been asleep.
  if (own.id && user.id && own.id !== user.id) {
    // Once: that tab may keep to its user as well.
    if (refused !== text) store(key, own)
    refused = text
    return JSON.stringify(own)
  }
  if (!currentCommunity) return text
  return JSON.stringify({
    ...user,
    currentCommunity,
    chargingSite,
    functionConfig,
    industryType,
    ifDevManage,
  })
}

const closeUsersPages = () =>
  void import('./signInCheck').then((check) => check.closeUsersPages()).catch(() => {})

/** Opens the page that a link asked for, else the main page, for which the user must be signed in. */
export async function openFirstPage() {
  void onBackKey(goBack)
  setHome(() => ($getUserToken() ? '/pages/main/main' : undefined))
  void onLinkOpened((link) => void followLink(link))
  adoptBy(adoptRecord)
  watch(appVisible, lookAfterReturn)
  onSignInExpired(closeUsersPages)
  // The pickers are gone with which a visitor had left their form: it isn't for who comes next.
  removeStored('visName', 'visPhone', 'visGender', 'visCertNo', 'certTypeIndex')
  const link = launchAddress()
  const startsApp = isStartedByUser() && !link ? 1 : undefined
  // An earlier link, for which nobody has signed in, no longer means anything.
  if (startsApp) removeStored('extraData')
  if (link && (await followLink(link, 'reLaunch'))) return
  if ($getUserToken()) await restartAt('/pages/main/main', { startsApp })
  else await restartAt('/sub-package/pages/login/login')
}
