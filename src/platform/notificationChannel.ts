import { inShell, phoneSystem } from './shell'

/** A group of notifications that rings and shows at once. Only Android sorts them so. */
export async function createNotificationChannel(id: string, description: string) {
  if (!inShell || phoneSystem !== 'android') return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.createChannel({ id, name: description, description, importance: 4 })
}
