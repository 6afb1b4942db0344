// Checks every 15 days whether the nearest door lock has old firmware. Only for rental housing.
import { dayText, outOfRange } from '@/common/format'
import { $sdkUtil } from '@/common/sdkUtil'
import { readStored, store } from '@/platform/storage'
import { wait } from '@/platform/wait'
import { $getUserInfo, type Door } from '@/records'
import { load } from '@/request'
import type { NewVersion } from './prompts'

const doorLock = 9
const day = 24 * 3600 * 1000

export async function findFirmwareIfDue(): Promise<{ version: NewVersion; lock: Door } | undefined> {
  if (dayText() < (readStored<string>('afterDate') ?? '')) return
  // When the app starts, it may first use Bluetooth to open the nearest door.
  await wait(4000)
  const locks = $getUserInfo()?.allDevList?.filter(({ category }) => category === doorLock)
  const nearest = locks?.length && (await $sdkUtil.bluetoothScanDevice(locks))
  if (!nearest) return
  store('afterDate', dayText(Date.now() + 15 * day))

  const [lock] = nearest
  if (!lock || lock.RSSI === outOfRange) return
  const settings = await $sdkUtil.getDeviceConfig(lock)
  if (!settings) return
  const { code, data } = await load<Partial<NewVersion> | null>(
    '/platDevFirmware/app/getDevFirmware',
    { devSn: lock.devSn, versionNum: settings.data?.systemVersion },
    { hasCallback: true },
  )
  if (code === 0 && [0, 1].includes(data?.updateType ?? -1)) return { version: data as NewVersion, lock }
}
