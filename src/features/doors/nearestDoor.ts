import { $sdkUtil } from '@/common/sdkUtil'
import { markPage } from '@/navigation'
import { $getUserInfo } from '@/records'
import { followOneKeyOpening } from './deviceReports'
import { showOpened, whileOpening } from './opening'

// Industry types, such as rental housing, whose doors take longer to find over Bluetooth.
const slowIndustries = [3, 8]

// Returns whether a door has opened.
async function attempt(isTap: boolean, title?: string) {
  const isHere = markPage()
  const scanTime = slowIndustries.includes(Number($getUserInfo()?.industryType)) ? 2500 : 1300
  const door = await $sdkUtil.oclickOneKeyOpen({ scanTime }, isTap)
  if (!door) return false
  followOneKeyOpening(door)
  await showOpened(door, isHere, { title })
  return true
}

let underWay: Promise<boolean> | undefined
let isSeen = false

/**
 * Opens the nearest of the user's doors in the current community. Failures are shown only after a tap. Only one
 * attempt runs at a time; if the user taps during a silent one and it fails, a visible one follows.
 */
export async function openNearestDoor(isTap: boolean, title?: string) {
  if (underWay && !isTap) return
  const isAgain = isSeen
  isSeen = isTap
  if (underWay) {
    // The running attempt may show no loading indicator: it is silent, or the user has stepped back.
    const isOpen = await whileOpening(underWay)
    if (isOpen || isAgain) return
  }
  underWay = attempt(isTap, title).finally(() => (underWay = undefined))
  await underWay
}
