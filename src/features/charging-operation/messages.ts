// Messages from the chat app when a charge has ended. The user subscribes to them for each charger.
import { forSite } from '@/common/chargingSite'
import { $t } from '@/locale'
import { markPage } from '@/navigation'
import { offersDeviceMessages, subscribeToDevice } from '@/platform/deviceMessages'
import { readStored, store } from '@/platform/storage'
import { request, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The phone stores this until the user signs out. */
export const isSubscribed = (devSn: string) => readStored(devSn) === true

/** Returns `undefined` if the user refuses, or leaves the page before the chat app can ask. */
export async function subscribe(devSn: string): Promise<Answer | undefined> {
  const refuse = (msg: string) => ({ code: 1, msg, data: undefined })
  if (isSubscribed(devSn)) return refuse('该设备已订阅消息')
  if (!offersDeviceMessages) return refuse($t('no_support', '暂不支持该功能'))
  const { chargeMessageModelId: modelId, chargeMessageTemplateIds: tmplIds } = uniEnvConfigParams
  const isHere = markPage()
  const { code, data } = await request<{ snTicket: string }>(
    '/devDevice/app/getSnTicket',
    { devSn, modelId, templateId: tmplIds.join() },
    { hasCallback: true, ...forSite() },
  )
  if (!isHere()) return
  if (code !== 0) return refuse('充电结束消息订阅失败')
  if (!(await subscribeToDevice({ sn: devSn, snTicket: data.snTicket, modelId, tmplIds }))) return
  store(devSn, true)
  return { code: 0, msg: '订阅成功', data: undefined }
}
