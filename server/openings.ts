import { nearbyDoors } from './devices.ts'
import { communities } from './places.ts'
import { timeText } from './time.ts'

/** An attempt to open a door, successful or not. */
export interface Opening {
  id: string
  userId: string
  communityId: string
  positionFullName: string
  empName: string
  eventTime: string
  /** The event code, see `$eventsList`. */
  eventType: number
  captureImage: string
}

export function positionOf(door?: { doorName: string; communityId: string }) {
  const community = communities.find(({ id }) => id === door?.communityId)
  return {
    communityId: community?.id ?? '',
    positionFullName: `${community?.name ?? ''}${door?.doorName ?? ''}`,
  }
}

const [byCard, byPhone, remotely, byFace] = [0, 19, 8, 21]

const passed = nearbyDoors.filter(({ roomId }) => !roomId)

/** Two or three a day for the last two weeks, newest first. */
export const openings: Opening[] = Array.from({ length: 34 }, (_, at) => {
  const eventType = [byPhone, byCard, remotely, byPhone, byFace][at % 5]!
  return {
    id: String(9500 + at),
    userId: '1001',
    ...positionOf(passed[at % passed.length]),
    empName: '陈晓雨',
    eventTime: timeText(new Date(Date.now() - (at + 1) * 9.7 * 3_600_000)),
    eventType,
    captureImage: eventType === byFace ? '/app/sample/capture.jpg?title=门口抓拍' : '',
  }
})
