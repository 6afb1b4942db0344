import { goBack, openAddress, registerPages, restartAt } from '@/navigation'
import { launchAddress, onBackKey, onLinkOpened } from '@/platform/app'
import { openStore } from '@/platform/storage'
import { readSystem } from '@/platform/system'
import { $getUserToken, rebuildAppInfo } from '@/records'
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

/** Opens the page that a link asked for, else the main page, for which the user must be signed in. */
export async function openFirstPage() {
  void onBackKey(goBack)
  void onLinkOpened((link) => void openAddress(link))
  const link = launchAddress()
  if (link && (await openAddress(link, 'reLaunch'))) return
  await restartAt($getUserToken() ? '/pages/main/main' : '/sub-package/pages/login/login')
}
