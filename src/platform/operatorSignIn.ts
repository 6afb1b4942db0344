// Sign-in through the phone operator, which knows the SIM card's number. The shell provides it as the plug-in
// "OperatorSignIn", with the methods below.
import { shellPlugin } from './shellPlugin'

export interface SignInScreen {
  title: string
  /** A path in the app's web folder. */
  logo: string
  signIn: string
  /** The label of the button for signing in another way. */
  other: string
  /** Text beside a box that the user has to tick. A part with an address is a link. */
  consent: readonly { text: string; address?: string }[]
  color: string
}

/** A method that fails throws an error with a `code`. */
interface OperatorSignIn {
  prepare(): Promise<void>
  /**
   * Shows the operator's screen, which stays open until `close` is called. Fails with the code 30002 if the user taps
   * `other`, and 30003 if they close the screen. The app tells them of all other failures.
   */
  signIn(screen: SignInScreen): Promise<{ accessToken: string; openId: string }>
  close(): Promise<void>
}

export const operatorSignIn = () => shellPlugin<OperatorSignIn>('OperatorSignIn')
