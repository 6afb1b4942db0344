// The menu of a device: the pages and actions that work over Bluetooth.
import { $t } from '@/locale'
import type { PagePath } from '@/navigation'
import { lock, type DeviceRecord } from './device'

// Values of `category`.
const camerasAndSensors = [10, 20, 21, 22, 23, 24]

export type Step = PagePath | 'clock' | 'reset' | 'restart'
type Entry = [key: string, text: string, step: Step, isOffered?: boolean]

/** Only property staff can manage cards and set the fixed password. */
export function menuOf(device: DeviceRecord, isStaff: boolean) {
  const { category = -1, hardwarePlatform = 0 } = device
  const isLock = category === lock
  const holdsCards = device.isSupportOfflineBluetoothSendCard === 1
  // prettier-ignore
  const entries: Entry[] = [
    ['get_dev_info', '获取设备信息', '/device/pages/dev-manage/dev-system-info', !camerasAndSensors.includes(category)],
    ['set_card_key', '配置设备读卡扇区密钥', '/device/pages/dev-manage/sector-key'],
    ['set_unlock_time', '配置设备开锁时长', '/device/pages/dev-manage/set-lock-open-time'],
    ['set_params', '配置通讯参数', '/device/pages/dev-manage/setting-wifi-param', !!device.isSupportNetwork],
    ['set_APN', '配置APN', '/device/pages/dev-manage/set-APN'],
    ['card_manage', '卡管理', '/device/pages/dev-manage/card-management', holdsCards && isStaff],
    ['set_dev_ip', '配置设备IP', '/device/pages/dev-manage/set-dev-ip', [2, 3].includes(hardwarePlatform)],
    ['emergency_pwd', '设置固定开门密码', '/device/pages/dev-manage/set-dev-pwd', hardwarePlatform === 1 && isStaff],
    ['sync_time', '同步时间', 'clock'],
    ['read_open_door_records', '读取开门记录', '/device/pages/dev-manage/all-open-door-records'],
    ['upgrade_bluetooth_firmware', '升级蓝牙固件', '/device/pages/dev-manage/bt-version-upgrade', device.isSupportBluetooth === 1],
    ['configure_networking_mode', '配置联网模式', '/device/pages/dev-manage/configure-networking-mode', isLock],
    ['nb_base_station_params', 'NB基站参数', '/device/pages/dev-manage/nb-base-station', isLock],
    ['nb_unicom_platform_params', '联通NB平台参数', '/device/pages/dev-manage/nb-unicom-platform-params', isLock],
    ['sim_title', 'sim卡信息', '/device/pages/dev-manage/sim-info'],
    ['cpu_card_secret_key', 'CPU卡密钥', '/device/pages/dev-manage/cpu-card-secret-key'],
    ['card_type_verify_type', '设置卡类型及验证方式', '/device/pages/dev-manage/card-type-verify-type', !isLock],
    ['wigan_output_params', '韦根输出参数', '/device/pages/dev-manage/wigan-output-params', !isLock],
    ['normally_open_closed_mode', '常开常闭模式', '/device/pages/dev-manage/normally-open-closed-mode', !isLock],
    ['configure_read_head_mode', '配置读头模式', '/device/pages/dev-manage/configure-read-head-mode'],
    ['reset_dev_config', '恢复设备出厂设置', 'reset'],
    ['', '重启设备', 'restart'],
  ]
  return entries
    .filter(([, , , isOffered = true]) => isOffered)
    .map(([key, fallback, step]) => ({ text: key ? $t(key, fallback) : fallback, step }))
}
