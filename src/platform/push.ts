// The push service of OPPO and vivo phones. The shell provides it as the plug-in "PushClient", with the methods below.
// Without the plug-in, and in a browser, no messages arrive this way.
import { $showErrorLog } from './log'
import { shellPlugin } from './shellPlugin'

export interface PushClient {
  /** Returns the id by which the service knows this phone, once the user allows notifications. */
  register(): Promise<{ clientId: string }>
  /** Creates a category of notifications that ring and pop up at once. */
  createChannel(channel: { id: string; description: string }): Promise<void>
  /**
   * Calls `listener` with the data of each message: when it arrives while the app is in front, or when the user taps it.
   * If that tap starts the app, the message waits for a listener.
   */
  addListener(event: 'message', listener: (data: Record<string, string>) => void): unknown
}

const plugin = () => shellPlugin<PushClient>('PushClient')

const logFailure = (error: unknown) => void $showErrorLog('no push client', String(error))

export const registerPushClient = async () => (await plugin()?.register().catch(logFailure))?.clientId

export const createNotificationChannel = (id: string, description: string) =>
  plugin()?.createChannel({ id, description }).catch(logFailure)

export const onPushClientMessage = (listener: (data: Record<string, string>) => void) =>
  void plugin()?.addListener('message', listener)
