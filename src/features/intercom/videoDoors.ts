// Doors with a station that the user can call.
import { explain, permissionKinds, requestAndroidPermission } from '@/common/phonePermission'
import type { VideoDoor } from '@/common/videoCall'
import { $platformObj, currentCommunity } from '@/records'
import { load } from '@/request'

export const fetchVideoDoors = () =>
  load<VideoDoor[]>('/sqDoor/app/getVideoDeviceList', { communityId: currentCommunity()?.id })

// Don't add permissions that Android never grants on request: the user would look for them in vain.
const neededToCall = ['android.permission.CAMERA', 'android.permission.RECORD_AUDIO']

/** On Android, asks for the permissions that calls need. False if the user refuses one of them. */
export async function requestCallPermissions() {
  if (!$platformObj.isAndroid()) return true
  const endExplaining = explain({ title: '相机、麦克风权限说明', text: permissionKinds.record.text })
  const mayUseBoth = await requestAndroidPermission(neededToCall).then(
    () => true,
    () => false,
  )
  endExplaining()
  return mayUseBoth
}
