// Opens the nearest door: at a tap, or by itself when the user starts the app.
import { $sdkUtil } from '@/common/sdkUtil'
import { markPage } from '@/navigation'
import { $getUserInfo } from '@/records'
import { reportDeviceAfterOneKeyOpening } from './deviceReports'
import { showOpened, whileOpening } from './opening'

// Industry types, such as rental housing, whose doors take longer to find over Bluetooth.
const slowIndustries = [3, 8]

// Returns whether a door has opened.
async function attempt(isTap: boolean, title?: string) {
  const isHere = markPage()
  const scanTime = slowIndustries.includes(Number($getUserInfo()?.industryType)) ? 2500 : 1300
  const door = await $sdkUtil.oclickOneKeyOpen({ scanTime }, isTap)
  if (!door) return false
  reportDeviceAfterOneKeyOpening(door)
  await showOpened(door, isHere, { title })
  return true
}

let silent: Promise<boolean> | undefined
let tapped: Promise<boolean> | undefined

/** Opens the nearest of the user's doors in the current community. Failures are shown only after a tap. */
export async function openNearestDoor(isTap: boolean, title?: string) {
  if (isTap) {
    tapped ??= openAfterTap(title).finally(() => (tapped = undefined))
    await tapped
  } else if (!silent && !tapped) {
    silent = attempt(false, title).finally(() => (silent = undefined))
    await silent
  }
}

// If a silent attempt is running, the visible one begins only if that fails.
const openAfterTap = async (title?: string) =>
  (silent && (await whileOpening(silent))) || attempt(true, title)
