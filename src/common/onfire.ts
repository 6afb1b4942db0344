// Named events between pages: a picker reports what was chosen, an editor that a record has changed.
import { onScopeDispose } from 'vue'
import { callingPage, type OpenPage } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import type { ChosenPicture } from './images'
import type { ListedCommunity, Room } from './places'

type Id = string | number

/** A room, as the room picker reports it. */
export interface ChosenRoom {
  roomId: string
  roomName: string
  buildingId: string
  buildingName: string
  communityId: string
  industryType: number
  isAppApplyInCompulsorySelfie?: number
  communityObj: Room
}

/** The data of each event. */
export interface AppEvents {
  /** A city, or a country by its telephone code without "+". */
  EventAreaChange: { cityName?: string; cityCode?: string; phoneTypeNum?: string }
  EventCommunityChange: {
    communityId: string
    communityName: string
    industryType: number
    isAppApplyInCompulsorySelfie?: number
    communityObj: ListedCommunity
  }
  EventBuildingChange: { buildingId: Id; buildingName: string }
  /** Several rooms are joined by ",". */
  EventRoomChange: { roomId: Id; roomName: string }
  EventroomNameChange: ChosenRoom & { roomType?: number }
  /** The room that staff have chosen for the household they are editing. */
  PropertySelRoomChange: ChosenRoom & { operateRoomIndex: string }
  /** A photo of a face, for the form on the page below. */
  EventFacePhoto: ChosenPicture
  /** A card that a reader has read, for line `index` of the form on the page below. */
  EventCardRead: { index: string; cardNo: string }
  /** The destination of a visit: a room, or doors joined by ",". */
  EventAddressChange: { name: string; communityId?: Id; roomId?: string; devSn?: string; devNames?: string }
  EventDevSelect: { devSn: string }
  /** The settings that a device has accepted, as fields of its record. */
  EventDevInfoChange: { devSn: string }
  EventLoadChange: { isReload: boolean }
  /** The user has submitted an owner for the rooms that were chosen for a device. */
  EventOwnerSent: { devSn: string }
  /** The code at a door now belongs to another device, or to none. */
  EventReopen: { virtualSn: string }
  /**
   * The user has chosen another community, which is already stored as `currentCommunity`, or may have left the current
   * one. The main page then loads its data.
   */
  selectCommunityEvent: { id: Id }
  /** The person whom a visitor wants to see, found by phone number. */
  selectVisitedEmp: { id: string; name: string; phone: string; empType?: number }
  /** The Wi-Fi network or server chosen for the device that is being brought online, as JSON. */
  updateData: string
}

type EventName = keyof AppEvents

export interface Subscription {
  event: EventName
  listener: (payload: never) => void
  page?: OpenPage
}

const subscriptions = new Set<Subscription>()

/** Listens until `un` is called or, in a component's setup, until the component is unmounted. */
function on<Event extends EventName>(event: Event, listener: (payload: AppEvents[Event]) => void) {
  const subscription: Subscription = { event, listener, page: callingPage() }
  subscriptions.add(subscription)
  onScopeDispose(() => subscriptions.delete(subscription), true)
  return subscription
}

/** Ends one subscription, or all subscriptions to an event, also those of other pages. */
function un(which: Subscription | EventName) {
  for (const subscription of subscriptions)
    if (subscription === which || subscription.event === which) subscriptions.delete(subscription)
}

/** Of the pages that listen, only the one opened last gets the event: forms below it haven't asked for anything. */
function fire<Event extends EventName>(event: Event, payload: AppEvents[Event]) {
  const all = [...subscriptions].filter((each) => each.event === event)
  const last = Math.max(...all.map(({ page }) => page?.id ?? 0))
  for (const subscription of all.filter(({ page }) => !page || page.id === last)) {
    try {
      subscription.listener(payload as never)
    } catch (error) {
      $showErrorLog(`listener of ${event} failed`, error)
    }
  }
}

export const $onfire = { on, un, fire }
