// Doors whose stations the user can call.
import { explain, permissionKinds, requestAndroidPermission } from '@/common/phonePermission'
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

/** No more than these: one that the phone never gives by asking would have the user look for it in vain. */
const neededToCall = ['android.permission.CAMERA', 'android.permission.RECORD_AUDIO']

/** Asks an Android phone for what calls need. False when its user refuses some of it. */
export async function mayCall() {
  if (!$platformObj.isAndroid()) return true
  const endExplaining = explain({ title: '相机、麦克风权限说明', text: permissionKinds.record.text })
  const mayUseBoth = await requestAndroidPermission(neededToCall).then(
    () => true,
    () => false,
  )
  endExplaining()
  return mayUseBoth
}
