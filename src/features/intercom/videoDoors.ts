// Doors whose stations the user can call.
import { requestAndroidPermission } from '@/common/phonePermission'
import { videoCall } from '@/common/videoCall'
import { $platformObj, currentCommunity, type DoorRole } from '@/records'
import { ask } from '@/request'

export interface VideoDoor extends DoorRole {
  /** How its station is called: 0 or nothing over the intercom, 1 in a video room. */
  intercomMode?: number
}

export const fetchVideoDoors = () =>
  ask<VideoDoor[]>(
    '/sqDoor/app/getVideoDeviceList',
    { communityId: currentCommunity()?.id },
    { isShowLoading: false },
  )

export const openVideoDoor = ({ devSn, relayIndex }: VideoDoor) =>
  ask('/sqDoor/app/openDoor', { devSn, relayIndex })

export const callVideoDoor = (door: VideoDoor) => videoCall({ ...door, sipMode: door.intercomMode })

const neededToCall = [
  'BLUETOOTH_SCAN',
  'BLUETOOTH_CONNECT',
  'BLUETOOTH_ADVERTISE',
  'MANAGE_EXTERNAL_STORAGE',
  'CAMERA',
  'RECORD_AUDIO',
  'ACCESS_FINE_LOCATION',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_BACKGROUND_LOCATION',
].map((name) => `android.permission.${name}`)

/** Asks an Android phone for what calls need. False when its user refuses some of it. */
export async function mayCall() {
  if (!$platformObj.isAndroid()) return true
  return requestAndroidPermission(neededToCall).then(
    () => true,
    () => false,
  )
}
