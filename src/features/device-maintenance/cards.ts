// The cards of a device that checks them itself. The server keeps which of them are still to be written to it, and
// which to be deleted.
import { $sdkUtil } from '@/common/sdkUtil'
import { isCardGone } from '@/common/sdkUtil/deviceData'
import { markUser } from '@/records'
import { ask, listOf } from '@/request'
import type { DeviceRecord } from './device'

const family = '/persOfflineCard/app'
const fetchCards = async (operation: string, devSn: string, isShowLoading: boolean) => {
  const { code, data } = await listOf(
    ask<{ cardNo: string }[]>(`${family}/${operation}`, { devSn }, { isShowLoading }),
  )
  return code === 0 ? data.map(({ cardNo }) => cardNo).filter(Boolean) : undefined
}

const batchSize = 50
const batchOf = (cards: string[], at: number) => cards.slice(at * batchSize, (at + 1) * batchSize)
/** So many at once mean that the server may have more. */
const mostCards = 200

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

const deletes = async (device: DeviceRecord, cards: string[]) => {
  const answer = await $sdkUtil.deleteCard(device, cards.join(','))
  return !!answer && isCardGone(answer.errorCode)
}
const writes = async (device: DeviceRecord, cards: string[]) =>
  !!(await $sdkUtil.writeCard(device, cards, true))

/** What is done with one batch: false when the device or the server hasn't taken it, and the user has been told. */
async function syncBatch(
  device: DeviceRecord,
  added: string[],
  deleted: string[],
  isMixed: boolean,
  isSameUser: () => boolean,
) {
  if (!isMixed) await pause(2000)
  if (!isSameUser()) return false
  if (deleted.length && !(await deletes(device, deleted))) return false
  if (isMixed) await pause(3000)
  if (added.length && !(await writes(device, added))) return false
  // The next sync writes them again.
  if (!isSameUser()) return false
  const { code } = await ask(
    `${family}/operationComplete`,
    { cardNos: [...added, ...deleted], devSn: device.devSn },
    { isShowLoading: false },
  )
  return code === 0
}

export type SyncEnd = 'done' | 'nothing' | 'broken'

/** Ends with the batch under way once the user has signed out. What was left the next sync takes up. */
async function syncAll(device: DeviceRecord, isSameUser: () => boolean): Promise<SyncEnd> {
  while (isSameUser()) {
    const [deleted, added] = await Promise.all([
      fetchCards('getNeedDelOfflineCardByDevSn', device.devSn, false),
      fetchCards('getNeedAddOfflineCardByDevSn', device.devSn, true),
    ])
    if (!deleted || !added) return 'broken'
    const most = Math.max(deleted.length, added.length)
    if (!most) return 'nothing'
    const isMixed = deleted.length > 0 && added.length > 0
    for (let at = 0; at * batchSize < most; at++) {
      const batch = [batchOf(added, at), batchOf(deleted, at)] as const
      if (!(await syncBatch(device, ...batch, isMixed, isSameUser))) return 'broken'
    }
    if (deleted.length !== mostCards && added.length !== mostCards) return 'done'
  }
  return 'broken'
}

let earlier: Promise<unknown> = Promise.resolve()

/** Brings the device's cards in line with the server's, also when the page is left. An earlier sync ends first. */
export function syncCards(device: DeviceRecord) {
  const isSameUser = markUser()
  const sync = earlier.then(() => syncAll(device, isSameUser))
  earlier = sync
  return sync
}
