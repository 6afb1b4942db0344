import { onUnmounted, ref, shallowReactive, shallowRef, watch } from 'vue'
import { offerSettings } from '@/common/phonePermission'
import { onBackPress, shownPage, useClosePage } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import { doubleTap, dropTaps } from '@/platform/taps'
import {
  videoRoom,
  type Encoding,
  type PictureService,
  type RoomPass,
  type MediaConstraints,
} from '@/platform/videoRoom'
import { timeToJoin } from './callPass'

export interface Call {
  /** Undefined if the phone may not join. The user has been told why. */
  pass: RoomPass | Promise<RoomPass | undefined>
  /** What the phone sends when the call starts. */
  sentMedia: { video: boolean; audio: boolean }
  /** Only for group calls: how the user's own video and sound are recorded, sent and shown. */
  groupMedia?: { taking: MediaConstraints; encoding: Encoding; isMirrored: boolean }
}

const readingTime = 1500
// In ms. Somebody who joins this soon after the first person is meant to be in the call, too.
const together = 1000

// Ends the running call when the user joins another one, so that it stops sending their video and sound.
let endRunning: (() => void) | undefined

/**
 * Joins the call at once. Ends it if nobody else joins or everybody else has left, and then runs `onCallEnd`. Also
 * leaves the room when the component unmounts.
 */
export function useCall({ pass, sentMedia, groupMedia }: Call, onCallEnd: () => void) {
  const state = ref<'waiting' | 'failed' | 'crowded'>('waiting')
  // The streams of the others, by user id.
  const streams = shallowReactive(new Map<string, MediaStream>())
  // Id of the person whom the user sees and hears.
  const partner = ref<string>()
  const own = shallowRef<MediaStream>()
  const hasMicrophone = ref(sentMedia.audio)
  const hasCamera = ref(sentMedia.video)
  const pictures = shallowRef<PictureService>({})
  const closePage = useClosePage()
  // Not `Date.now()`: the phone may adjust its clock during the call.
  const begin = performance.now()
  let joinTimes: number[] = []

  const room = videoRoom(
    {
      userJoined() {
        joinTimes.push(performance.now())
        const [first, second] = joinTimes
        if (groupMedia || second === undefined || second - first! >= together) return
        state.value = 'crowded'
        setTimeout(end, 4500)
      },
      userLeft(userID) {
        joinTimes = []
        streams.delete(userID)
        if (partner.value === userID) partner.value = undefined
      },
      streamAdded(userID, stream) {
        streams.set(userID, stream)
        partner.value ??= userID
      },
      streamRemoved: (userID) => void streams.delete(userID),
    },
    (stream, lost) => {
      own.value = stream
      if (lost) (lost === 'audio' ? hasMicrophone : hasCamera).value = false
    },
    groupMedia?.taking,
  )

  function end(delay = 0) {
    stopWaiting()
    room.leave()
    onCallEnd()
    const page = shownPage()
    // The second tap of a double tap on "hang up" would press a button below, such as one that opens a door.
    setTimeout(() => shownPage() === page && dropTaps(), delay)
    closePage(delay)
  }
  // Don't leave camera and microphone on while the user is alone: anybody could join the room later.
  const stopWaiting = watch(
    () => streams.size === 0,
    (isAlone, _, onEnd) => {
      if (!isAlone) return
      const timer = setTimeout(() => end(readingTime), timeToJoin)
      onEnd(() => clearTimeout(timer))
    },
    { immediate: true },
  )
  endRunning?.()
  endRunning = end
  // Don't wait for the component to unmount: if this is the only page, stepping back leaves the app but keeps the page.
  onBackPress(() => end())
  onUnmounted(() => {
    room.leave()
    if (endRunning === end) endRunning = undefined
  })

  async function join() {
    const roomPass = await pass
    if (!roomPass) throw new Error('no pass')
    pictures.value = (await room.join(roomPass)) ?? {}
    if (groupMedia) pictures.value.encode?.(groupMedia.encoding)
    // In a group call, `GroupSettings` does this.
    else pictures.value.beautify?.(true)
    // One after the other: the phone may drop a permission request while another one is open.
    if (hasMicrophone.value) hasMicrophone.value = await room.start('audio')
    if (hasCamera.value) hasCamera.value = await room.start('video')
  }
  join().catch((error) => {
    $showErrorLog('call not joined', String(error))
    state.value = 'failed'
  })

  return {
    state,
    streams,
    partner,
    own,
    hasMicrophone,
    async toggleMicrophone() {
      const isWanted = !hasMicrophone.value
      hasMicrophone.value = await room.setMicrophone(isWanted)
      if (isWanted && !hasMicrophone.value) void offerSettings(true)
    },
    async setSound(sound: MediaTrackConstraints) {
      hasMicrophone.value = await room.setSound(sound)
    },
    hasCamera,
    async toggleCamera() {
      if (hasCamera.value) {
        hasCamera.value = false
        return room.stopCamera()
      }
      hasCamera.value = await room.start('video')
      if (!hasCamera.value) void offerSettings(true)
    },
    async turnCamera() {
      const isOn = await room.turnCamera()
      // Undefined: the camera isn't on yet, or the user has switched it off.
      if (isOn !== undefined) hasCamera.value = isOn
      if (isOn === false) void offerSettings(true)
    },
    pictures,
    // Ignore the second tap of a double tap on the button that started the call: this one has taken its place.
    hangUp: () => void (performance.now() - begin > doubleTap && end()),
  }
}
