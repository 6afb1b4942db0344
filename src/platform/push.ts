// Push messages through the phone system's own service.
import { $showErrorLog } from './log'
import { inShell } from './shell'

/** The id under which the service knows this phone; nothing when the user wants no messages, and in a browser. */
export async function pushClientId(): Promise<string | undefined> {
  if (!inShell) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  if ((await PushNotifications.requestPermissions()).receive !== 'granted') return
  return new Promise((resolve) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', ({ error }) => {
      $showErrorLog('no push client', error)
      resolve(undefined)
    })
    void PushNotifications.register()
  })
}

/** Hands on what each message carries: when it arrives in front of the user, or when the user taps it. */
export async function onPushMessage(tell: (data: Record<string, string>) => void) {
  if (!inShell) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) => tell(data))
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    tell(notification.data),
  )
}
