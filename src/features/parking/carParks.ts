// The car parks near the user.
import { $t } from '@/locale'
import { markPage, showModal } from '@/navigation'
import { currentPlace, type Place } from '@/platform/location'
import { readStored, store } from '@/platform/storage'
import { load, type Answer } from '@/request'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import type { CarPark } from './lane'

// Whether the user lets the app use their position to find car parks. If nothing is stored, the app asks.
const answerKey = 'isNotTipGetLocation'
const [agreed, refused] = [1, 2]

// Returns the user's position, or undefined if they don't agree or the phone can't find it.
async function askForPlace() {
  const answer = Number(readStored(answerKey))
  if (answer === refused) return
  if (answer !== agreed) {
    const content = '获取附近车场需要定位权限，是否获取？'
    const isHere = markPage()
    const agrees = await showModal({ title: $t('hint', '提示'), content })
    // If the page has closed, so has the question: that doesn't count as a refusal.
    if (!isHere()) return
    store(answerKey, agrees ? agreed : refused)
    if (!agrees) return
  }
  return currentPlace()
}

/** Returns a loader for `usePagedList`. It keeps the first position that it gets, so that the pages fit together. */
export function nearbyParks() {
  let place: Place | undefined
  return async (currPage: number): Promise<Answer<Rows<CarPark>>> => {
    place ??= await askForPlace()
    if (!place) return { code: 0, msg: '', data: [] }
    return load<Rows<CarPark>>('/parkInfo/app/getRecentPark', {
      lat: place.latitude,
      longt: place.longitude,
      currPage,
      pageSize: 10,
    })
  }
}

/** The tag that tells how many spaces are free. */
export function spaces({ lots }: CarPark): Tag {
  const count = Number(lots ?? 0)
  const text = count > 30 ? '余位充足' : count > 0 ? '余位紧张' : '余位不足'
  return { text: `${text}/${lots ?? ''}`, colour: count > 30 ? 'green' : count > 0 ? 'orange' : 'red' }
}
