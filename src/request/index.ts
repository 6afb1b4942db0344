export { useLinkToken } from './linkToken'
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
