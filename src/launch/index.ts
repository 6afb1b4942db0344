import {
  goBack,
  openAddress,
  readAddress,
  readRecord,
  registerPages,
  restartAt,
  type OpenMode,
} from '@/navigation'
import { launchAddress, onBackKey, onLinkOpened } from '@/platform/app'
import { openStore, store } from '@/platform/storage'
import { readSystem } from '@/platform/system'
import { $getUserToken, rebuildAppInfo } from '@/records'
import { chooseLanguage } from './language'
import { firstPages, otherPages } from './pages'
import { askConsent } from './privacy'

/** Everything that must stand before the first page shows. */
export async function prepare() {
  const [system] = await Promise.all([readSystem(), openStore()])
  rebuildAppInfo(system)
  await askConsent()
  registerPages(firstPages, otherPages)
  await chooseLanguage()
}

/** Opens the page of a link from outside, for which the other app may have sent values along. */
function followLink(link: string, mode?: OpenMode) {
  const extraData = readRecord(readAddress(link).query.extraData)
  if (extraData) store('extraData', extraData)
  return openAddress(link, mode)
}

/** Opens the page that a link asked for, else the main page, for which the user must be signed in. */
export async function openFirstPage() {
  void onBackKey(goBack)
  void onLinkOpened((link) => void followLink(link))
  const link = launchAddress()
  if (link && (await followLink(link, 'reLaunch'))) return
  await restartAt($getUserToken() ? '/pages/main/main' : '/sub-package/pages/login/login')
}
