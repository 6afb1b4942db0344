// A room of the real-time service, in which a phone and a station see and hear each other. The settings name the module
// that provides the service; where the phone is simulated, so is the station.
import { uniEnvConfigParams } from '@/settings'
import { $showErrorLog } from './log'
import { simulatesPhone } from './shell'

/** Admits its holder to one room. */
export interface RoomPass {
  roomID: number
  sdkAppID: number
  userID: string
  userSig: string
}

/** The service reports the other participants here. */
export interface RoomListener {
  userJoined(userID: string): void
  userLeft(userID: string): void
  /** Their picture and sound. Called again when either changes. */
  streamAdded(userID: string, stream: MediaStream): void
  streamRemoved(userID: string): void
}

/** Optional features of a service. In a group call, the user sees a control for each feature that the service has. */
export interface PictureService {
  /** Called once after joining: how to send the user's own picture. The service chooses what is left out. */
  encode?(encoding: Encoding): void
  /** Smooths faces in the user's own picture. Called after joining, and whenever the user changes it. */
  beautify?(isOn: boolean): void
  /** Rotates the user's own picture for the others while the phone lies on its side. Called like `beautify`. */
  turn?(isOnItsSide: boolean): void
  /** Switches to a participant's small picture, which saves data, or back to the full one. */
  takeSmall?(userID: string, isSmall: boolean): void
}

export interface Encoding {
  /** In kbit/s. */
  minBitrate?: number
  maxBitrate?: number
  /** Also sends a small picture, for participants who choose that. */
  hasSmall: boolean
  /** The service's own name for the kind of call. */
  scene?: string
}

/** The default export of the service's module. */
export type JoinRoom = (
  pass: RoomPass,
  listener: RoomListener,
) => Promise<{
  /**
   * Sends this stream to the others from now on, in place of the previous one. It may be empty. Don't stop its tracks:
   * the next stream may contain them, too.
   */
  send(own: MediaStream): void
  leave(): void
  pictures?: PictureService
}>

let service: Promise<{ default: JoinRoom }> | undefined
/** Most browsers never retry a script that has failed to load, unless its address changes. */
let urlSuffix = ''

/** Loads the service in advance, so that joining doesn't wait for it. */
export function loadRoomService() {
  const { videoRoomModule } = uniEnvConfigParams
  const load = (): Promise<{ default: JoinRoom }> =>
    simulatesPhone
      ? import('./simulatedStation')
      : import(/* @vite-ignore */ new URL(videoRoomModule + urlSuffix, document.baseURI).href)
  service ??= load().catch((error) => {
    service = undefined
    urlSuffix = `#${Date.now()}`
    throw error
  })
  return service
}

type Kind = 'video' | 'audio'

/** Constraints for the phone's own camera and microphone. */
export type MediaConstraints = Record<Kind, MediaTrackConstraints>

/**
 * The phone's side of one call. `ownChanged` gets the stream that the phone sends and, in `lost`, what the phone has
 * just taken away from the app. `leave` may be called at any time; camera and microphone then stay off.
 */
export function videoRoom(
  listener: RoomListener,
  ownChanged: (own: MediaStream, lost?: Kind) => void,
  constraints?: MediaConstraints,
) {
  const tracks = new Map<Kind, MediaStreamTrack>()
  /** What is on, or will be once the user allows it. */
  const wanted = new Set<Kind>()
  let connection: Awaited<ReturnType<JoinRoom>> | undefined
  let isLeft = false
  const video = { facingMode: 'user', ...constraints?.video }
  let audio = constraints?.audio ?? true
  /** Settles when the last permission question is answered. The phone may drop a question while another is open. */
  let lastRequest: Promise<unknown> = Promise.resolve()

  function send(lost?: Kind) {
    const own = new MediaStream([...tracks.values()])
    ownChanged(own, lost)
    connection?.send(own)
  }

  function setTrack(kind: Kind, track?: MediaStreamTrack) {
    tracks.get(kind)?.stop()
    tracks.delete(kind)
    if (track) tracks.set(kind, track)
  }

  /** Sends the camera's picture or the microphone's sound. Returns false if the user refuses. */
  function start(kind: Kind) {
    wanted.add(kind)
    const started = lastRequest.then(() => take(kind))
    lastRequest = started.catch(() => {})
    return started
  }

  async function take(kind: Kind) {
    if (isLeft || !wanted.has(kind)) return false
    // Few phones can run two cameras at once.
    setTrack(kind)
    const source = kind === 'video' ? { video } : { audio }
    try {
      const [track] = (await navigator.mediaDevices.getUserMedia(source)).getTracks()
      if (isLeft || !wanted.has(kind)) track!.stop()
      else setTrack(kind, track)
      // An iPhone ends the microphone's track when the earphones are removed, other phones when another app needs it.
      track!.addEventListener('ended', () => {
        setTrack(kind)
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
      const room = await joinRoom(pass, listener)
      if (isLeft) return room.leave()
      connection = room
      if (tracks.size) send()
      return room.pictures
    },

    start,

    stopCamera() {
      wanted.delete('video')
      setTrack('video')
      send()
    },

    /** Mutes the microphone without releasing it. Returns whether it is on. */
    async setMicrophone(isOn: boolean) {
      const track = tracks.get('audio')
      if (track) track.enabled = isOn
      else if (isOn) await start('audio')
      // The phone may still be asking the user for permission.
      else wanted.delete('audio')
      return tracks.get('audio')?.enabled ?? false
    },

    /** Returns whether the microphone is on. To apply the change, a running one restarts; a muted one is released. */
    async setSound(sound: MediaTrackConstraints) {
      audio = sound
      await lastRequest
      if (tracks.get('audio')?.enabled) return start('audio')
      setTrack('audio')
      return false
    },

    /** Switches between the front and back camera. Returns the same as `start`, or undefined if the camera is off. */
    async turnCamera() {
      video.facingMode = video.facingMode === 'user' ? 'environment' : 'user'
      if (!wanted.has('video')) return
      const isOn = await start('video')
      return wanted.has('video') ? isOn : undefined
    },

    leave() {
      isLeft = true
      wanted.clear()
      setTrack('video')
      setTrack('audio')
      connection?.leave()
      connection = undefined
    },
  }
}

/** Plays through the phone's earpiece or loudspeaker. Returns false where the phone doesn't offer the choice. */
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
