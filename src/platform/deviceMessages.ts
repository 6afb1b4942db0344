// The chat app tells the user what a device reports, once they have subscribed to it. No phone offers that to this app
// yet; a browser plays it.
import { simulatesPhone } from './shell'

export interface DeviceSubscription {
  sn: string
  /** The server's pass for this device. */
  snTicket: string
  modelId: string
  tmplIds: string[]
}

export const offersDeviceMessages = simulatesPhone

/** False where the user or the chat app refuses. */
export async function subscribeToDevice({ sn }: DeviceSubscription): Promise<boolean> {
  const { showSimulatedSheet } = await import('./simulatedSheet')
  const buttons = { refuse: '拒绝', allow: '允许' }
  return (await showSimulatedSheet('模拟消息订阅', `接收设备${sn}的消息？`, buttons)) === 'allow'
}
