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
  surely,
  type Answer,
  type AskOptions,
  type RequestOptions,
} from './service'
