// The chat app on the phone, which identifies the user, takes payments and runs mini-programs. The shell provides it as
// the plug-in "ChatApp", with the methods below.
import { waitForOtherAppTimeout } from './apps'
import { simulatesPhone } from './shell'
import { shellPlugin } from './shellPlugin'

/**
 * What the server returns for the order. The app passes on all fields, so the server can add others that the plug-in
 * needs, such as the merchant's id.
 */
export interface ChatOrder {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/**
 * A method that fails throws an error, whose message the user sees. If the user has cancelled, it has none, and its
 * `code` is "CANCELLED".
 */
export interface ChatApp {
  signIn(): Promise<{ code: string }>
  pay(order: ChatOrder): Promise<unknown>
  /**
   * Resolves as soon as the mini-program opens, which receives `path` unchanged. `id` is one from the settings, such as
   * `wxMiniOriginalId`. `type` is 0 for the published version, 1 for the development version and 2 for the trial version.
   */
  openMiniProgram(program: { id: string; path: string; type: number }): Promise<void>
}

/** False where no chat app can identify the user, as in an ordinary browser. */
export const hasChatPlugin = () => simulatesPhone || !!shellPlugin('ChatApp')

/** Undefined where there is no chat app. */
export async function chatApp(): Promise<ChatApp | undefined> {
  if (!simulatesPhone) return shellPlugin<ChatApp>('ChatApp')
  return (await import('./simulatedChatApp')).simulatedChatApp
}

/**
 * Gets a one-time code by which the server learns who the user is in the chat app. Also throws when the user returns
 * from the chat app without signing in: the chat app doesn't report that.
 */
export async function chatSignInCode(): Promise<string> {
  const app = await chatApp()
  const answer = await (app && Promise.race([app.signIn(), waitForOtherAppTimeout()]))
  if (!answer) throw new Error()
  return answer.code
}
