import { setLocale } from '@/locale'
import { goBack, isPagePath, openAddress, readAddress, registerPages, restartAt } from '@/navigation'
import { launchAddress, onBackKey, onLinkOpened } from '@/platform/app'
import { openStore } from '@/platform/storage'
import { readSystem } from '@/platform/system'
import { rebuildAppInfo } from '@/records'
import { chooseLanguage } from './language'
import { pages } from './pages'

/** Everything that must stand before the first page shows. */
export async function prepare() {
  const [system] = await Promise.all([readSystem(), openStore()])
  rebuildAppInfo(system)
  registerPages(pages)
  await setLocale(chooseLanguage())
}

/** Opens the page that a link asked for, else the main page. */
export function openFirstPage() {
  const address = launchAddress()
  void onBackKey(goBack)
  void onLinkOpened((link) => void openAddress(link))
  if (isPagePath(readAddress(address).path)) return openAddress(address, 'reLaunch')
  return restartAt('/pages/main/main')
}
