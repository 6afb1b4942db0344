// Brings a device online: sends it the network settings, then asks the server whether it has connected.
import { $t } from '@/locale'
import { $showLoading, $showToast } from '@/navigation'
import type { CommunicationParameters, Device } from '@/platform/makerPlugins'
import { readStored, store } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { markUser } from '@/records'
import { isAnswerLost, load } from '@/request'
import { markDevice, notSupported, operate, type OperationOptions } from './deviceOperation'

const options: OperationOptions = { busy: '', failure: ['set_failed', '配置失败'], unsupported: notSupported }

/** Settings that a device has accepted, offered for the next one. Only the first entry of a name or address is kept. */
export interface RememberedWifi {
  name: string
  pwd: string
  ipAddress?: string
  port?: string | number
}

export interface RememberedServer {
  ipAddress: string
  port?: string | number
}

function remember<Entry>(key: string, entry: Entry, unique: keyof Entry) {
  const entries = readStored<Entry[]>(key) ?? []
  if (!entries.some((known) => known[unique] === entry[unique])) store(key, [...entries, entry])
}

/** Gives the device its Wi-Fi network and its server's address. */
export async function configWifi(device: Device, parameters: CommunicationParameters) {
  const withDeviceName = markDevice(device)
  const answer = await operate('configWifi', [device, parameters], options)
  if (!answer) return
  void watchOnline(device, withDeviceName)
  const { wifiName: name = '', wifiPwd: pwd = '', ipAddress, port } = parameters
  remember<RememberedWifi>('historyWifiList', { name, pwd, ipAddress, port }, 'name')
  return answer
}

async function setServerIP(device: Device, parameters: CommunicationParameters) {
  const withDeviceName = markDevice(device)
  const answer = await operate('setServerIP', [device, parameters], options)
  if (!answer) return
  void watchOnline(device, withDeviceName)
  const { ipAddress = '', port } = parameters
  remember<RememberedServer>('historyServerIPList', { ipAddress, port }, 'ipAddress')
  return answer
}

/** Sends the device what it needs to come online: the Wi-Fi network if it supports Wi-Fi, else the server's address. */
export function configCommunicationParams(device: Device, parameters: CommunicationParameters) {
  endWatch()
  return (Number(device.hardwarePlatform) === 1 ? configWifi : setServerIP)(device, parameters)
}

/** Gives a host device its Wi-Fi network. */
export async function configHostWifi(
  device: Device,
  { wifiName: name, wifiPwd: pwd }: { wifiName: string; wifiPwd: string },
) {
  const withDeviceName = markDevice(device)
  const answer = await operate('configHostWifi', [device, name, pwd], {
    ...options,
    unsupported: ['no_support', '当前app不支持WiFi配置功能'],
  })
  if (!answer) return
  void watchOnline(device, withDeviceName)
  remember<RememberedWifi>('historyWifiList', { name, pwd }, 'name')
  return answer
}

const pollInterval = 10000
const polls = 6

let endWatch = () => {}

/** Asks the server until the device is online, for a minute at most. A new watch or a sign-out ends it. */
async function watchOnline({ devSn }: Device, withDeviceName: (text: string) => string) {
  endWatch()
  const isSameUser = markUser()
  let isOver = false
  const endLoading = $showLoading($t('connecting', '正在连接中'))
  const end = (endWatch = () => {
    isOver = true
    endLoading()
  })
  for (let poll = 0; poll < polls; poll++) {
    await wait(pollInterval)
    if (isOver || !isSameUser()) return end()
    const { code, data, msg } = await load<{ onlineStatus?: number }>(
      '/devDevice/app/getDeviceOnlineStatus',
      { devSn },
      { hasCallback: true },
    )
    if (isOver || !isSameUser()) return end()
    if (code !== 0 && !isAnswerLost(code)) $showToast(msg)
    if (code !== 0 || Number(data?.onlineStatus) !== 1) continue
    end()
    return $showToast(withDeviceName($t('connect_net', '设备已联网')))
  }
  end()
  $showToast(withDeviceName($t('connect_fail', '联网失败，请检查参数')))
}
