// Messages from the chat app about what a device reports, once the user has subscribed. No phone offers this to the app
// yet; a simulated one does.
import { simulatesPhone } from './shell'

export interface DeviceSubscription {
  sn: string
  /** The server's ticket for this device. */
  snTicket: string
  modelId: string
  tmplIds: string[]
}

export const offersDeviceMessages = simulatesPhone

/** Returns false if the user or the chat app refuses. */
export async function subscribeToDevice({ sn }: DeviceSubscription): Promise<boolean> {
  const { showSimulatedSheet } = await import('./simulatedSheet')
  const buttons = { refuse: '拒绝', allow: '允许' }
  return (await showSimulatedSheet('模拟消息订阅', `接收设备${sn}的消息？`, buttons)) === 'allow'
}
