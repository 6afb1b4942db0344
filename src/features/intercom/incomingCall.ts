// A door station's call, as its push message tells of it. The phone remembers which calls it has dealt with.
import type { Query } from '@/navigation'
import { readStored, store } from '@/platform/storage'

/** Who calls. */
export interface Caller {
  communityName?: string
  devSn?: string
  devName?: string
  /** The called room. */
  roomCode?: string
}

export const timeToAnswer = 60000

/** The room's number, which is also the key under which the phone remembers the call; 0 where it is none. */
const roomOf = ({ roomID = '' }: Partial<Query>) => (/^[1-9]\d*$/.test(roomID) ? Number(roomID) : 0)

export function readCall(query: Partial<Query>) {
  const roomID = roomOf(query)
  const { createTime = '', template, userID } = query
  const isPair = template === '1v1'

  return {
    roomID,
    userID: userID || Date.now().toString(16),
    door: { devSn: query.devSn ?? '', relayIndex: query.relayIndex ?? 1 },
    isGroup: template === 'grid' || template === 'custom',
    sends: { video: isPair || query.localVideo === 'true', audio: isPair || query.localAudio === 'true' },
    /** Too old, answered or rejected on this phone, or no call at all. */
    isOver: () =>
      !roomID ||
      String(readStored(String(roomID))) === createTime ||
      Date.now() - Number(createTime || NaN) > timeToAnswer,
    setHandled: () => store(String(roomID), createTime),
  }
}
