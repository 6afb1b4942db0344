// The cards of a device that checks them itself. The server keeps two lists for each device: the cards that must still
// be written to it, and those that must still be deleted.
import { $sdkUtil } from '@/common/sdkUtil'
import { isCardGone } from '@/common/sdkUtil/deviceData'
import { wait } from '@/platform/wait'
import { request, listOf } from '@/request'
import type { DeviceRecord } from './device'

const family = '/persOfflineCard/app'
const fetchCards = async (operation: string, devSn: string, isShowLoading: boolean) => {
  const { code, data } = await listOf(
    request<{ cardNo: string }[]>(`${family}/${operation}`, { devSn }, { isShowLoading }),
  )
  return code === 0 ? data.map(({ cardNo }) => cardNo) : undefined
}

const batchSize = 50
// The server's limit for one answer. If it's reached, there may be more cards.
const mostCards = 200

async function deleteCards(device: DeviceRecord, cards: string[]) {
  const answer = await $sdkUtil.deleteCard(device, cards.join(','))
  return !!answer && isCardGone(answer.errorCode)
}

// `broken`: the user has been told what failed. The next sync does the rest.
async function syncAll(device: DeviceRecord): Promise<'done' | 'nothing' | 'broken'> {
  for (;;) {
    const [deletedList, addedList] = await Promise.all([
      fetchCards('getNeedDelOfflineCardByDevSn', device.devSn, false),
      fetchCards('getNeedAddOfflineCardByDevSn', device.devSn, true),
    ])
    if (!deletedList || !addedList) return 'broken'
    // Some rows have no number.
    const added = addedList.filter(Boolean)
    // A card in both lists was deleted and then added again. Only write it: a later batch could delete it otherwise.
    const deleted = deletedList.filter((card) => card && !added.includes(card))
    const most = Math.max(deleted.length, added.length)
    if (!most) return 'nothing'
    const isMixed = deleted.length > 0 && added.length > 0

    for (let at = 0; at < most; at += batchSize) {
      const toDelete = deleted.slice(at, at + batchSize)
      const toWrite = added.slice(at, at + batchSize)
      if (!isMixed) await wait(2000)
      if (toDelete.length && !(await deleteCards(device, toDelete))) return 'broken'
      if (isMixed) await wait(3000)
      if (toWrite.length && !(await $sdkUtil.writeCard(device, toWrite, true))) return 'broken'
      const { code } = await request(
        `${family}/operationComplete`,
        { cardNos: [...toWrite, ...toDelete], devSn: device.devSn },
        { isShowLoading: false },
      )
      if (code !== 0) return 'broken'
    }
    if (deletedList.length !== mostCards && addedList.length !== mostCards) return 'done'
  }
}

let earlier: Promise<unknown> = Promise.resolve()

/** Syncs the device's cards with the server, even if the user leaves the page. An earlier sync ends first. */
export function syncCards(device: DeviceRecord) {
  const sync = earlier.then(() => syncAll(device))
  earlier = sync
  return sync
}
