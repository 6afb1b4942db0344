import { onUnmounted, ref, shallowReactive, shallowRef, watch } from 'vue'
import { offerSettings } from '@/common/phonePermission'
import { onBackPress, shownPage, useClosePage } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import { doubleTap, dropTapsOn } from '@/platform/taps'
import {
  videoRoom,
  type Encoding,
  type PictureService,
  type RoomPass,
  type Taking,
} from '@/platform/videoRoom'

export interface Call {
  /** Nothing when the phone may not join; the user has been told. */
  pass: RoomPass | Promise<RoomPass | undefined>
  /** What the phone sends from the start. */
  sends: { video: boolean; audio: boolean }
  /** More than two may join. It tells how the phone's own picture and sound are taken, sent and shown. */
  group?: { taking: Taking; encoding: Encoding; isMirrored: boolean }
}

/** The other side has as long to come back. */
const timeToJoin = 20000
const readingTime = 1500
/** Somebody else who joins as soon as this after the first was meant to join, too. */
const together = 1000

/** Ends the call that runs. Joining another one does: nobody is seen and heard in a call that they have left. */
let endRunning: (() => void) | undefined

/**
 * Joins the call at once, ends it when nobody comes or is left, and leaves the room with its component. `ended` is told
 * when it is over.
 */
export function useCall({ pass, sends, group }: Call, ended: () => void) {
  const state = ref<'waiting' | 'failed' | 'crowded'>('waiting')
  /** By the user's id. */
  const streams = shallowReactive(new Map<string, MediaStream>())
  /** The one whom the user sees and hears. */
  const partner = ref<string>()
  const own = shallowRef<MediaStream>()
  const hasMicrophone = ref(sends.audio)
  const hasCamera = ref(sends.video)
  const pictures = shallowRef<PictureService>({})
  const closePage = useClosePage()
  // The phone may set its clock meanwhile.
  const begin = performance.now()
  let joinTimes: number[] = []

  const room = videoRoom(
    {
      userJoined() {
        joinTimes.push(Date.now())
        const [first, second] = joinTimes
        if (group || second === undefined || second - first! >= together) return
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
    group?.taking,
  )

  function end(delay = 0) {
    stopWaiting()
    room.leave()
    ended()
    const page = shownPage()
    // Who taps twice to hang up would press what lies below, such as a door's button.
    setTimeout(() => shownPage() === page && dropTapsOn(), delay)
    closePage(delay)
  }
  // Camera and microphone don't stay on for whoever joins the room next.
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
  // A visitor without an account may have no other page: the step back leaves the app, and the page stands.
  onBackPress(() => end())
  onUnmounted(() => {
    room.leave()
    if (endRunning === end) endRunning = undefined
  })

  async function join() {
    const allowed = await pass
    if (!allowed) throw new Error('no pass')
    pictures.value = (await room.join(allowed)) ?? {}
    if (group) pictures.value.encode?.(group.encoding)
    // Among several the user chooses.
    else pictures.value.beautify?.(true)
    // One after the other: a phone may drop a question that comes while another one is open.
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
      // Else it isn't on yet, or the user has switched it off.
      if (isOn !== undefined) hasCamera.value = isOn
      if (isOn === false) void offerSettings(true)
    },
    pictures,
    // The button that began the call stood where now this one does.
    hangUp: () => void (performance.now() - begin > doubleTap && end()),
  }
}
