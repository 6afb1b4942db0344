// The lanes of a car park, the events that their cameras report, and what staff can do there.
import { shallowReactive } from 'vue'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { hasEntered, hasLeft, type Lane, type LaneReply } from '@/features/parking'
import { $showToast } from '@/navigation'
import { readPicture } from '@/platform/pictures'
import { currentCommunity } from '@/records'
import { request, load, notSignedIn, type Answer } from '@/request'
import type { Stay } from './cars'

export interface LaneDevice extends Lane {
  devSn?: string
  /** 1 online. */
  status?: number
  inAreaName?: string
  outAreaName?: string
}

export const entry = 1

export const isEntry = ({ inOutType }: LaneDevice) => Number(inOutType) === entry

/** The areas that the lane connects. */
export const areasText = ({ outAreaName, inAreaName }: LaneDevice) =>
  `区域：${outAreaName || '场外'}->${inAreaName || '场外'}`

export function laneState({ status }: LaneDevice): Tag {
  if (status === undefined || status === null || String(status) === '') return { text: '暂无信息' }
  return Number(status) === 1 ? { text: '在线', colour: 'green' } : { text: '离线', colour: 'red' }
}

/** A lane's report of a car that it has recognised. */
export interface LaneEvent {
  /** 11000: entered, 21000: left. For the others, see `eventTypes`. */
  parkEventType: number
  parkEventMsg?: string
  eventTime: string
  deviceId: string
  carResult?: {
    carNo?: string
    carNoType?: number
    carType?: number
    img?: string
    /** Why the lane refused the car. */
    remark?: string
    parkInParkRecord?: Stay | null
    parkDevice?: { id?: string } | null
  } | null
  outCarResult?: {
    parkingDuration?: string
    parkFee?: string | number
    payFee?: string | number
    payType?: number
    coupons?: { isSelect?: string | number; coupon?: { disType?: number }; disFee?: string | number }[] | null
  } | null
}

export const eventTypes = { held: 11004, owes: 23001, paid: 23002, unknownAtExit: 22001 }
export const isCarForbidden = ({ parkEventType }: LaneEvent) => [12001, 22003].includes(Number(parkEventType))

export type Release = 'admit' | 'takeCash' | 'letOutWithoutRecord' | 'letOutFree'

/** The ways in which staff can let the car of an event through. */
export function releasesOf({ parkEventType, carResult }: LaneEvent): Release[] {
  const type = Number(parkEventType)
  if (type === eventTypes.held) return ['admit']
  if (type === eventTypes.unknownAtExit) return ['letOutWithoutRecord']
  return type === eventTypes.owes && carResult?.parkInParkRecord ? ['takeCash', 'letOutFree'] : []
}

/** A key for the car of an event. It stays the same however often the lane reports that the car is waiting. */
export const carKey = ({ parkEventType, eventTime, carResult }: LaneEvent) =>
  [parkEventType, carResult?.carNo || eventTime].join()

// The car at each lane that staff have just dealt with. Its buttons stay hidden until the lane reports the change, even
// if staff leave the page and come back.
const handled = shallowReactive(new Map<LaneEvent['deviceId'], string>())
export function markHandled(event: LaneEvent) {
  const key = carKey(event)
  handled.set(event.deviceId, key)
  // If the lane hasn't reported it by then, the car may still be there.
  setTimeout(() => handled.get(event.deviceId) === key && handled.delete(event.deviceId), 30_000)
}
export const isRecentlyHandled = (event: LaneEvent) => handled.get(event.deviceId) === carKey(event)
/** Call this with a lane's newest event. The next car may have the same "plate", such as "无牌车". */
export function forgetHandledBefore(newest: LaneEvent) {
  if (!isRecentlyHandled(newest)) handled.delete(newest.deviceId)
}

/** Sorts events, newest first. Those in `reusable` stay the same objects, so that their cards don't render again. */
export function sortNewestFirst(loaded: LaneEvent[], reusable: LaneEvent[] = []) {
  const earlier = new Map(reusable.map((event) => [JSON.stringify(event), event]))
  const events = loaded
    .map((event) => earlier.get(JSON.stringify(event)) ?? event)
    .sort((one, other) => (one.eventTime < other.eventTime ? 1 : one.eventTime > other.eventTime ? -1 : 0))
  const isSame = events.length === reusable.length && events.every((event, at) => event === reusable[at])
  return isSame ? reusable : events
}

const post = { method: 'POST' }
const here = () => currentCommunity()?.id

/** Loads all lanes at once, or none if the user has no community. */
export async function fetchLanes(): Promise<Answer<Rows<LaneDevice>>> {
  const communityId = here()
  if (!communityId) return { code: 0, msg: '', data: [] }
  return load('/parkDevice/app/list', { pageSize: 10000, currPage: 1, communityId }, post)
}

export const fetchLane = ({ id }: LaneDevice) =>
  load<LaneDevice | undefined>('/parkDevice/app/getById', { id, communityId: here() })

/** Loads the lanes for entry (1) or exit (2). */
export const fetchLanesOf = (inOutType: number) =>
  load<LaneDevice[]>('/parkDevice/app/getByInOutType', { inOutType, communityId: here() }, post)

/** Called every second. The page shows errors itself, as there would otherwise be a toast each time. */
export const fetchEvents = (deviceId: string) =>
  load<{ list?: LaneEvent[] }>(
    '/parkDevice/app/getParkEventPageList',
    { pageSize: 1000, deviceId, communityId: here() },
    { method: 'POST', hasCallback: true },
  )

export const fetchVideo = (devSn?: string) =>
  request<string>('/parkInfo/app/getVideoUrl', { communityId: here(), devSn }, post)

export const moveGate = (devSn: string | undefined, open: boolean, remark: string) =>
  request('/parkInfo/app/openOrCloseDoor', { communityId: here(), devSn, type: open ? 1 : 0, remark }, post)

// A lane may refuse a car although `code` is 0, or without a message.
async function orRefused(pending: Promise<Answer<LaneReply | undefined>>) {
  const answer = await pending
  const { businessCode, businessMsg } = answer.data ?? {}
  if (answer.code !== 0) {
    if (!answer.msg && answer.code !== notSignedIn) $showToast('操作失败')
    return answer
  }
  if (!businessCode || hasEntered(businessCode) || hasLeft(businessCode)) return answer
  $showToast(businessMsg || '操作失败')
  return { ...answer, code: businessCode }
}

/** Lets a car in or out that the lane hasn't recognised. The photo is optional. */
export async function passByHand(
  isEntering: boolean,
  form: {
    carNo: string
    carNoType: string
    deviceId: string
    time: string
    remark: string
    photos: readonly { imagePath: string }[]
  },
) {
  const { carNo, carNoType, deviceId, time, remark, photos } = form
  const [photo] = photos
  const fields = { communityId: here(), carNoType, deviceId, carNo }
  const files = photo && [
    {
      name: isEntering ? 'inImg' : 'outImg',
      file: await readPicture(photo.imagePath),
      fileName: 'photo.jpg',
    },
  ]
  return orRefused(
    isEntering
      ? request('/parkInfo/app/carInPark', { ...fields, inTime: time, remark }, { ...post, files })
      : request('/parkInfo/app/carOutPark', { ...fields, outTime: time }, { ...post, files }),
  )
}

export const admit = ({ carResult, deviceId }: LaneEvent) =>
  orRefused(
    request(
      '/parkInfo/app/carInPark',
      {
        deviceId: carResult?.parkDevice?.id ?? deviceId,
        carNo: carResult?.carNo,
        carNoType: carResult?.carNoType,
        isManualPass: true,
        inImgUrl: carResult?.img || undefined,
        communityId: here(),
      },
      post,
    ),
  )

const stayFields = ({ carResult }: LaneEvent) => ({
  communityId: here(),
  recordId: carResult?.parkInParkRecord?.id,
})
export const takeCash = (event: LaneEvent) => request('/parkInfo/app/cashPay', stayFields(event), post)
export const letOutFree = (event: LaneEvent, remark: string) =>
  request('/parkInfo/app/freePass', { ...stayFields(event), remark }, post)

/** Lets out a car that has no record of its entry. */
export const letOutWithoutRecord = ({ deviceId, carResult }: LaneEvent) =>
  request(
    '/parkInfo/app/exceptionPass',
    {
      outDeviceId: deviceId,
      carNo: carResult?.carNo,
      carNoType: carResult?.carNoType,
      outImg: carResult?.img,
      communityId: here(),
    },
    post,
  )
