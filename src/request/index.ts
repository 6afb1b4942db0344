export { useLinkToken } from './linkToken'
export {
  $req,
  ask,
  isLost,
  networkText,
  noAnswer,
  notSignedIn,
  onSignInExpired,
  type Answer,
  type AskOptions,
  type RequestOptions,
} from './service'
