// Calls a door station, so that the user sees who is at the door.
import { askServerToOpen } from '@/common/doors'
import { decrypted } from '@/common/encryption'
import { premissionCheck } from '@/common/phonePermission'
import { $sdkUtil } from '@/common/sdkUtil'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { videoRoomPlugin } from '@/platform/makerPlugins'
import { wait } from '@/platform/wait'
import { $getUserInfo, $platformObj, type Door } from '@/records'

/** A door with a station, and what the server sends for calling it. */
export interface VideoDoor extends Omit<Door, 'sipMode'> {
  /** How to call the station: over the intercom (0 or absent) or in a video room (1). */
  intercomMode?: number
  // The phone can't enter a video room without these three. Other stations don't have them.
  /** The call's signature. */
  userSig: string | undefined
  /** Encrypted. */
  appId: string | undefined
  /** The video room, not a resident's room. */
  roomId: string | number | undefined
  /** The station's last picture. */
  captureImage?: string
}

const modes = { intercom: 0, room: 1 }
const toStation = 2

let underWay: Promise<void> | undefined

/** Calls the station. A second tap doesn't call again while the first call is starting. */
export const videoCall = (door: VideoDoor) => (underWay ??= ring(door).finally(() => (underWay = undefined)))

async function ring(door: VideoDoor) {
  const answers = await Promise.allSettled([premissionCheck('camera'), premissionCheck('record')])
  if (answers.some(({ status }) => status === 'rejected') && $platformObj.isAndroid())
    setTimeout($showToast, 1500, $t('call_features_are_restricted', '呼叫功能受限制'))

  const { devSn, doorName } = door
  const intercomMode = door.intercomMode ?? modes.intercom
  if (intercomMode === modes.intercom)
    await $sdkUtil.callAccount(devSn, toStation, $getUserInfo()?.phone ?? '', doorName)
  else if (intercomMode === modes.room) await enterRoom(door)
  else $showToast($t('no_support', '暂不支持该功能'))
}

async function enterRoom(door: VideoDoor) {
  const { devSn, doorName, devName, userSig, appId = '', roomId, captureImage } = door
  try {
    const call = {
      usersig: userSig,
      appid: decrypted(appId),
      rooid: roomId,
      userid: $getUserInfo()?.id,
      devsn: devSn,
      callerid: devName || doorName,
      callerpic: captureImage,
    }
    const offered = await videoRoomPlugin.listen('answerEnterRoom', [call], ({ data }) => {
      if (Number(data) === 1) void openFromRoom(door)
    })
    if (!offered) return $showToast($t('app_does_not_support_calling', '当前app不支持呼叫'))
    // Until the call's screen covers the app, the user can still tap the button.
    await wait(1000)
  } catch {
    $showToast($t('call_fail', '呼叫失败'))
  }
}

/** The call's screen covers the app, so the plug-in shows the result. */
async function openFromRoom({ devSn, relayIndex = 1 }: Door) {
  void videoRoomPlugin.tell('showWaiting', 'Opening door...')
  const options = { isShowLoading: false, hasCallback: true }
  const { code, msg } = await askServerToOpen({ devSn, relayIndex }, options)
  await videoRoomPlugin.tell('showToast', code === 0 ? 'The door is open' : msg)
  void videoRoomPlugin.tell('closeWaiting')
}
