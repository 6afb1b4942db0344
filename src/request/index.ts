export { useLinkToken } from './linkToken'
export { sendEach } from './sendEach'
export {
  $req,
  ask,
  isLost,
  isOffline,
  listOf,
  networkText,
  noAnswer,
  notSignedIn,
  onSignInExpired,
  readMissed,
  surely,
  type Answer,
  type AskOptions,
  type RequestOptions,
} from './service'
