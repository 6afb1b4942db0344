// The push service through which OPPO and vivo phones get their messages. The shell brings it as the plug-in
// "PushClient", whose methods bear the names below; without it, and in a browser, no messages come that way.
import { $showErrorLog } from './log'
import { shellPlugin } from './shellPlugin'

export interface PushClient {
  /** Gives the id under which the service knows this phone, once the user allows notifications. */
  register(): Promise<{ clientId: string }>
  /** A group of notifications that rings and shows at once. */
  createChannel(channel: { id: string; description: string }): Promise<void>
  /**
   * Hears what each message carries: when it arrives in front of the user, or when the user taps it. One whose tap
   * starts the app waits until somebody listens.
   */
  addListener(event: 'message', tell: (data: Record<string, string>) => void): unknown
}

const plugin = () => shellPlugin<PushClient>('PushClient')

const failed = (error: unknown) => void $showErrorLog('no push client', String(error))

export const pushClientId = async () => (await plugin()?.register().catch(failed))?.clientId

export const createNotificationChannel = (id: string, description: string) =>
  plugin()?.createChannel({ id, description }).catch(failed)

export const onPushMessage = (tell: (data: Record<string, string>) => void) =>
  void plugin()?.addListener('message', tell)
