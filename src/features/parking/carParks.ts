// The car parks around the user.
import { $t } from '@/locale'
import { markPage, showModal } from '@/navigation'
import { currentPlace, type Place } from '@/platform/location'
import { readStored, store } from '@/platform/storage'
import { ask, type Answer } from '@/request'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import type { CarPark } from './lane'

/** The answer to the question for the position; without one it is asked. */
const answerKey = 'isNotTipGetLocation'
const [agreed, refused] = [1, 2]

/** Reads where the user is, who must have agreed. Nothing while that isn't known. */
async function askForPlace() {
  const answer = Number(readStored(answerKey))
  if (answer === refused) return
  if (answer !== agreed) {
    const content = '获取附近车场需要定位权限，是否获取？'
    const isHere = markPage()
    const agrees = await showModal({ title: $t('hint', '提示'), content })
    // A page that ends takes its question along: that is no answer.
    if (!isHere()) return
    store(answerKey, agrees ? agreed : refused)
    if (!agrees) return
  }
  return currentPlace('gcj02')
}

/** Asks for the car parks nearest to where the user was at first, page by page. */
export function nearbyParks() {
  let place: Place | undefined
  let asking: Promise<Place | undefined> | undefined
  return async (currPage: number): Promise<Answer<Rows<CarPark>>> => {
    place ??= await (asking ??= askForPlace())
    asking = undefined
    if (!place) return { code: 0, msg: '', data: [] }
    return ask<Rows<CarPark>>(
      '/parkInfo/app/getRecentPark',
      { lat: place.latitude, longt: place.longitude, currPage, pageSize: 10 },
      { isShowLoading: false },
    )
  }
}

/** How likely a space is. */
export function spaces({ lots }: CarPark): Tag {
  const count = Number(lots ?? 0)
  const text = count > 30 ? '余位充足' : count > 0 ? '余位紧张' : '余位不足'
  return { text: `${text}/${lots ?? ''}`, colour: count > 30 ? 'green' : count > 0 ? 'orange' : 'red' }
}
