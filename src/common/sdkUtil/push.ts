// Push messages: each one holds the phone's push token, a page to open, or data for the intercom.
import { decode, openAddressAndDropTaps } from '@/navigation'
import { markOpenedFromOutside } from '@/platform/app'
import { intercomPlugin, pushPlugin, type PushMessage } from '@/platform/makerPlugins'
import { $editUserInfo, $getUserToken } from '@/records'
import { isIos } from './start'

/** Registers the phone for push messages under the user's phone number. */
export async function registerPushSDK(account: string) {
  if (!isIos()) await pushPlugin.tell('registerPushSDK', account)
}

let isListening = false

/** The phone reports its token only once, but every user who signs in needs it. */
let lastToken: PushMessage = {}

/** Starts to handle push messages. Later calls only store the phone's token for the new user. */
export async function addPushListener() {
  if (isListening) return keepToken(lastToken)
  isListening = true
  isListening = await pushPlugin.listen('addPushListener', [], ({ data }) => {
    if (!data) return
    if (data.token) keepToken((lastToken = data))
    handlePushMsgListener(data)
  })
}

function keepToken({ token, brands = '' }: PushMessage) {
  if (!token || !$getUserToken()) return
  if (/ios/i.test(brands)) return $editUserInfo('apnsToken', token)
  $editUserInfo('pushToken', token)
  void intercomPlugin.tell('setPushToken', brands, token)
}

/** Handles a message from any push service. Ignores it if nobody is signed in: it was for an earlier user. */
export function handlePushMsgListener(message?: PushMessage) {
  if (!message || !$getUserToken()) return
  if (!message.token) markOpenedFromOutside()
  const address = message.url && decode(message.url)
  // The message of a door call names the call's page, with the address of the visitor's photo among its values.
  if (address && !address.split('?')[0]!.includes('http')) void openAddressAndDropTaps(address)
  else void intercomPlugin.tell('receivePushNotification', JSON.stringify(message))
}
