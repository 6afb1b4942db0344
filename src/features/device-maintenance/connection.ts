// How a device gets online: through a Wi-Fi network, a server's address, or both.
import { $onfire } from '@/common/onfire'
import { closePages, readRecord } from '@/navigation'
import type { DeviceRecord } from './device'

export const wifi = 1
export const server = 2

/** The network or server that the user has picked on another page, for the form. */
export interface PickedConnection {
  type: number | string
  name?: string
  pwd?: string
  ipAddress?: string
  port?: string | number
}

export function pickConnection(connection: PickedConnection) {
  $onfire.fire('updateData', JSON.stringify(connection))
  closePages()
}

export const onConnectionPicked = (take: (connection: PickedConnection) => void) =>
  $onfire.on('updateData', (text) => {
    const connection = readRecord<PickedConnection>(text)
    if (connection) take(connection)
  })

/**
 * Which forms the page shows. `isJoint`: one form for both the network and the server. Otherwise, the form is for the
 * server only, and some devices have a second one for the Wi-Fi network.
 */
export function connectionForms({
  supportNetworkType,
  isSupportSipVideo,
  hardwarePlatform,
}: Pick<DeviceRecord, 'supportNetworkType' | 'isSupportSipVideo' | 'hardwarePlatform'>) {
  const kinds = String(supportNetworkType ?? '')
  const hasWifi = kinds.includes('2')
  const platform = Number(hardwarePlatform)
  const isJoint = /[234]/.test(kinds) && Number(isSupportSipVideo) !== 1 && platform === 1
  return { hasWifi, isJoint, hasSeparateWifiForm: !isJoint && hasWifi && (platform === 2 || platform === 3) }
}
