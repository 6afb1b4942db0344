// A door station's call, as described by its message. The phone remembers which calls the user answered or rejected.
import type { Query } from '@/navigation'
import { clockLead } from '@/platform/http'
import { readStored, store } from '@/platform/storage'
import type { Call } from './useCall'

/** Who is at the other end: usually a door station. */
export interface CallPartner {
  communityName?: string
  devSn?: string
  devName?: string
  /** The resident's room, which the visitor has called. */
  roomCode?: string
}

export const timeToAnswer = 60000

// Number of the video room, or 0 if invalid. It is also the storage key for calls that were answered or rejected.
const roomOf = ({ roomID = '' }: Partial<Query>) => (/^[1-9]\d*$/.test(roomID) ? Number(roomID) : 0)

const isOn = (value = '') => !/^(false|0|)$/.test(value)
const number = (value?: string) => Number(value) || undefined

// The message's settings for the user's own video and sound in a group call.
function readGroupMedia(query: Partial<Query>): Call['groupMedia'] {
  const facingMode = /^(false|back)$/.test(query.frontCamera ?? '') ? 'environment' : 'user'
  // Ask the camera for a wide picture: it is rotated when the phone is upright.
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
    groupMedia: template === 'grid' || template === 'custom' ? readGroupMedia(query) : undefined,
    sentMedia: { video: isPair || query.localVideo === 'true', audio: isPair || query.localAudio === 'true' },
    /** Whether the call is too old, was answered or rejected on this phone, or never was a call. */
    isOver: () =>
      !roomID ||
      String(readStored(String(roomID))) === createTime ||
      Date.now() - clockLead - Number(createTime || NaN) > timeToAnswer,
    setHandled: () => store(String(roomID), createTime),
  }
}
