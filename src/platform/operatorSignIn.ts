// Sign-in by the phone operator, who knows the number of the SIM card. The shell brings it as the plug-in
// "OperatorSignIn", whose methods bear the names below.
import { shellPlugin } from './shellPlugin'

export interface SignInScreen {
  title: string
  logo: string
  signIn: string
  /** The button for signing in another way. */
  other: string
  /** Stands beside a box that the user has to tick; a part with an address opens it. */
  consent: readonly { text: string; address?: string }[]
  color: string
}

/** A method that fails does so with an error that has a `code`. */
interface OperatorSignIn {
  prepare(): Promise<void>
  /** Shows the operator's screen, which stays open until `close`. */
  signIn(screen: SignInScreen): Promise<{ accessToken: string; openId: string }>
  close(): Promise<void>
}

export const operatorSignIn = () => shellPlugin<OperatorSignIn>('OperatorSignIn')
