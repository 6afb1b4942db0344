// A door station's call, as its push message tells of it. The phone remembers which calls it has dealt with.
import type { Query } from '@/navigation'
import { readStored, store } from '@/platform/storage'
import type { Call } from './useCall'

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

const isOn = (value = '') => !/^(false|0|)$/.test(value)
const number = (value?: string) => Number(value) || undefined

/** What the message says of the phone's own picture and sound in a call among several. */
function readGroup(query: Partial<Query>): Call['group'] {
  const facingMode = /^(false|back)$/.test(query.frontCamera ?? '') ? 'environment' : 'user'
  // A camera's picture is wide; that of a phone held upright is turned.
  const [height, width] = [number(query.videoWidth), number(query.videoHeight)].sort((a, b) => a! - b!)
  return {
    taking: {
      video: { facingMode, width, height },
      audio: { autoGainControl: isOn(query.enableAgc), noiseSuppression: isOn(query.enableAns) },
    },
    encoding: {
      minBitrate: number(query.minBitrate),
      maxBitrate: number(query.maxBitrate),
      hasSmall: isOn(query.encsmall),
      scene: query.scene,
    },
    isMirrored: isOn(query.localMirror),
  }
}

export function readCall(query: Partial<Query>) {
  const roomID = roomOf(query)
  const { createTime = '', template, userID } = query
  const isPair = template === '1v1'

  return {
    roomID,
    userID: userID || Date.now().toString(16),
    door: { devSn: query.devSn ?? '', relayIndex: query.relayIndex || 1 },
    group: template === 'grid' || template === 'custom' ? readGroup(query) : undefined,
    sends: { video: isPair || query.localVideo === 'true', audio: isPair || query.localAudio === 'true' },
    /** Too old, answered or rejected on this phone, or no call at all. */
    isOver: () =>
      !roomID ||
      String(readStored(String(roomID))) === createTime ||
      Date.now() - Number(createTime || NaN) > timeToAnswer,
    setHandled: () => store(String(roomID), createTime),
  }
}
