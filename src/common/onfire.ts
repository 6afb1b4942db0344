// Named events between pages: a picker reports its choice, an editor that a record has changed.
import { hasInjectionContext, inject, onScopeDispose } from 'vue'
import type { OpenPage } from '@/navigation'
import { pageKey } from '@/navigation/page'
import { $showErrorLog } from '@/platform/log'
import type { ChosenPicture } from './images'
import type { ListedCommunity, Room } from './places'

type Id = string | number

/** A room as the room picker reports it. */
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

/** What each event carries. */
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
  /** The room chosen for the household that a member of staff edits. */
  PropertySelRoomChange: ChosenRoom & { operateRoomIndex: string }
  /** A photo of a face, for the form below. */
  EventFacePhoto: ChosenPicture
  /** A card that was held to a reader, for the line of the form below that asked for it. */
  EventCardRead: { index: string; cardNo: string }
  /** Where a visit goes: a room, or doors joined by ",". */
  EventAddressChange: { name: string; communityId?: Id; roomId?: string; devSn?: string; devNames?: string }
  EventDevSelect: { devSn: string }
  /** What a device has taken, as its record names it. */
  EventDevInfoChange: { devSn: string }
  EventLoadChange: { isReload: boolean }
  /** The code of a door has another device now, or none. */
  EventReopen: { virtualSn: string }
  /** The user has chosen another current community, or may have left it. */
  selectCommunityEvent: { id: Id }
  /** Whom a visitor wants to see, found by their phone number. */
  selectVisitedEmp: { id: string; name: string; phone: string; empType?: number }
  /** A network, or a server, for the device that is being brought online: JSON text. */
  updateData: string
}

type EventName = keyof AppEvents

export interface Subscription {
  event: EventName
  listener: (payload: never) => void
  page?: OpenPage
}

const subscriptions = new Set<Subscription>()

/** Listens until `un`; a listener made in a component's setup ends with the component. */
function on<Event extends EventName>(event: Event, listener: (payload: AppEvents[Event]) => void) {
  const page = hasInjectionContext() ? inject(pageKey, undefined) : undefined
  const subscription: Subscription = { event, listener, page }
  subscriptions.add(subscription)
  onScopeDispose(() => subscriptions.delete(subscription), true)
  return subscription
}

/** Ends one subscription, or all to an event, those of other pages included. */
function un(which: Subscription | EventName) {
  for (const subscription of subscriptions)
    if (subscription === which || subscription.event === which) subscriptions.delete(subscription)
}

/** Of the pages that listen, the one opened last alone hears it: another form below it has asked for nothing. */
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
