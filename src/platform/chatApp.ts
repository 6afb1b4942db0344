// The chat app on the phone: it knows the user by a code, takes payments and runs mini-programs. The shell brings it
// as the plug-in "ChatApp", whose methods bear the names below.
import { silence } from './apps'
import { simulatesPhone } from './shell'
import { shellPlugin } from './shellPlugin'

export interface ChatOrder {
  timeStamp: string
  nonceStr: string
  package: string
  signType: string
  paySign: string
}

/** A method that fails does so with an error; its `code` is "CANCELLED" where the user has changed their mind. */
export interface ChatApp {
  signIn(): Promise<{ code: string }>
  pay(order: ChatOrder): Promise<unknown>
  /** The path arrives there letter by letter. */
  openMiniProgram(program: { id: string; path: string; type: number }): Promise<void>
}

/** False where nobody says who the user is there, as in an ordinary browser. */
export const hasChatApp = () => simulatesPhone || !!shellPlugin('ChatApp')

/** Nothing where the phone has none. */
export async function chatApp(): Promise<ChatApp | undefined> {
  if (!simulatesPhone) return shellPlugin<ChatApp>('ChatApp')
  return (await import('./simulatedChatApp')).simulatedChatApp
}

/**
 * A code, good for one use, by which the server learns who the user is in the chat app. Fails also where the user comes
 * back from there by themselves: the chat app then says nothing.
 */
export async function chatSignInCode(): Promise<string> {
  const app = await chatApp()
  const answer = await (app && Promise.race([app.signIn(), silence()]))
  if (!answer) throw new Error()
  return answer.code
}
