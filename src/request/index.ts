export { onSignInExpired } from './expiredSignIn'
export { useLinkToken } from './linkToken'
export {
  isAnswerLost,
  isOffline,
  networkErrorText,
  noAnswer,
  reloadMissedData,
  recoverIfLost,
} from './lostAnswers'
export {
  $req,
  request,
  requestWithoutNetworkError,
  listOf,
  load,
  notSignedIn,
  type Answer,
  type RequestOptions,
} from './service'
