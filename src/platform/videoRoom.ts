// A room of the real-time service, in which a phone and a door station see and hear each other. The deployment
// brings the service as a module, whose address stands in its settings; where the phone is simulated, a station is
// played.
import { uniEnvConfigParams } from '@/settings'
import { $showErrorLog } from './log'
import { simulatesPhone } from './shell'

/** Lets its holder into one room. */
export interface RoomPass {
  roomID: number
  sdkAppID: number
  userID: string
  userSig: string
}

/** What the service tells of the others in the room. */
export interface RoomListener {
  userJoined(userID: string): void
  userLeft(userID: string): void
  /** Their picture and sound; again when either has changed. */
  streamAdded(userID: string, stream: MediaStream): void
  streamRemoved(userID: string): void
}

/** What a service can do besides. Among several the user sees a control for what it offers, and only for that. */
export interface PictureService {
  /** Told once, after joining: how the own picture is to be sent. What is missing is the service's to choose. */
  encode?(encoding: Encoding): void
  /** Smooths faces in the own picture. Told after joining, and when the user changes it. */
  beautify?(isOn: boolean): void
  /** Turns the own picture for the others, since the phone lies on its side. Told as `beautify`. */
  turn?(isOnItsSide: boolean): void
  /** Takes somebody's small picture, which spares the network, or the main one again. */
  takeSmall?(userID: string, isSmall: boolean): void
}

export interface Encoding {
  /** In kbit/s. */
  minBitrate?: number
  maxBitrate?: number
  /** Sends a small picture, too, for those who take that. */
  hasSmall: boolean
  /** The service's own name for the kind of call. */
  scene?: string
}

/** The default export of the service's module. */
export type JoinRoom = (
  pass: RoomPass,
  listener: RoomListener,
) => Promise<{
  /** The others see and hear this from now on, and nothing of what was sent before. */
  send(own: MediaStream): void
  leave(): void
  pictures?: PictureService
}>

let service: Promise<{ default: JoinRoom }> | undefined
/** Most browsers never load a script again that once failed, unless its address ends differently. */
let ending = ''

/** Loads the service, so that joining doesn't wait for it. */
export function loadRoomService() {
  const { videoRoomModule } = uniEnvConfigParams
  const load = (): Promise<{ default: JoinRoom }> =>
    simulatesPhone
      ? import('./simulatedStation')
      : import(/* @vite-ignore */ new URL(videoRoomModule + ending, document.baseURI).href)
  service ??= load().catch((error) => {
    service = undefined
    ending = `#${Date.now()}`
    throw error
  })
  return service
}

type Kind = 'video' | 'audio'

/** How the phone takes its own picture and sound. */
export type Taking = Record<Kind, MediaTrackConstraints>

/**
 * The phone's side of one call. `ownChanged` gets what the phone sends, and what it has just taken from the app. After
 * `leave`, which may come at any time, the camera and the microphone are off and stay so.
 */
export function videoRoom(
  listener: RoomListener,
  ownChanged: (own: MediaStream, lost?: Kind) => void,
  taking?: Taking,
) {
  const tracks = new Map<Kind, MediaStreamTrack>()
  /** What is on, or will be when the user allows it. */
  const wanted = new Set<Kind>()
  let connection: Awaited<ReturnType<JoinRoom>> | undefined
  let isLeft = false
  const video = { facingMode: 'user', ...taking?.video }
  let audio = taking?.audio ?? true
  /** The phone's answer to the last question. It may drop one that comes while another is open. */
  let answered: Promise<unknown> = Promise.resolve()

  function send(lost?: Kind) {
    const own = new MediaStream([...tracks.values()])
    ownChanged(own, lost)
    connection?.send(own)
  }

  function keep(kind: Kind, track?: MediaStreamTrack) {
    tracks.get(kind)?.stop()
    tracks.delete(kind)
    if (track) tracks.set(kind, track)
  }

  /** Sends the camera's picture or the microphone's sound. False when the user refuses. */
  function start(kind: Kind) {
    wanted.add(kind)
    const started = answered.then(() => take(kind))
    answered = started.catch(() => {})
    return started
  }

  async function take(kind: Kind) {
    if (isLeft || !wanted.has(kind)) return false
    // Few phones run two cameras at once.
    keep(kind)
    const source = kind === 'video' ? { video } : { audio }
    try {
      const [track] = (await navigator.mediaDevices.getUserMedia(source)).getTracks()
      if (isLeft || !wanted.has(kind)) track!.stop()
      else keep(kind, track)
      // An iPhone takes the microphone away with the earphones, other phones for another app.
      track!.addEventListener('ended', () => {
        keep(kind)
        send(kind)
      })
    } catch (error) {
      $showErrorLog(`no ${kind}`, String(error))
    }
    if (!isLeft) send()
    return tracks.has(kind)
  }

  return {
    async join(pass: RoomPass) {
      if (!pass.roomID || !pass.sdkAppID || !pass.userID || !pass.userSig) throw new Error('缺少必要参数')
      const { default: joinRoom } = await loadRoomService()
      if (isLeft) return
      const joined = await joinRoom(pass, listener)
      if (isLeft) return joined.leave()
      connection = joined
      if (tracks.size) send()
      return joined.pictures
    },

    start,

    stopCamera() {
      wanted.delete('video')
      keep('video')
      send()
    },

    /** Silence, without giving the microphone back. Says whether it is on. */
    async setMicrophone(isOn: boolean) {
      const track = tracks.get('audio')
      if (track) track.enabled = isOn
      else if (isOn) await start('audio')
      // The phone may still be asking its user.
      else wanted.delete('audio')
      return tracks.get('audio')?.enabled ?? false
    },

    /** Says whether the microphone is on. One that runs can't be changed: it starts anew, if it isn't silent. */
    async setSound(sound: MediaTrackConstraints) {
      audio = sound
      await answered
      if (tracks.get('audio')?.enabled) return start('audio')
      keep('audio')
      return false
    },

    /** As `start`. A camera that the user has switched off stays off, and gives nothing. */
    async turnCamera() {
      video.facingMode = video.facingMode === 'user' ? 'environment' : 'user'
      if (!wanted.has('video')) return
      const isOn = await start('video')
      return wanted.has('video') ? isOn : undefined
    },

    leave() {
      isLeft = true
      wanted.clear()
      keep('video')
      keep('audio')
      connection?.leave()
      connection = undefined
    },
  }
}

/** Plays through the phone's earpiece or its loudspeaker. False where the phone doesn't offer the choice. */
export async function playThrough(player: HTMLMediaElement, output: 'ear' | 'speaker') {
  if (simulatesPhone) {
    player.volume = output === 'ear' ? 0.2 : 1
    return true
  }
  const devices = await navigator.mediaDevices.enumerateDevices()
  const earpiece = devices.find(({ kind, label }) => kind === 'audiooutput' && /earpiece|听筒/i.test(label))
  if (!earpiece || !('setSinkId' in player)) return false
  await player.setSinkId(output === 'ear' ? earpiece.deviceId : '')
  return true
}
