// The request service: nearly every call to the application server passes through here.
import { $t } from '@/locale'
import { $showLoading, $showToast, shownPage, stopPullDownRefresh, currentPage } from '@/navigation'
import { sendHttp, type HttpFailure, type HttpFile, type HttpRequest, type Params } from '@/platform/http'
import { $showLog } from '@/platform/log'
import { waitForTapEnd } from '@/platform/taps'
import { $editUserInfo, $getUserToken, currentCommunity } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { endSignIn, restartAtSignIn } from './expiredSignIn'
import { headerText, isOwnServer, terminalHeaders } from './headers'
import { linkToken } from './linkToken'
import { networkErrorText, noAnswer, noteMissingData, unreadable } from './lostAnswers'

/** What the server answers; `code` 0 is success. */
export interface Answer<T = unknown> {
  code: number
  msg: string
  data: T
  message?: string
  status?: number
}

/** The fields that a request sends to the server. The app itself also acts on this one. */
type RequestData = Params & {
  /**
   * Whether the sign-in page opens if the sign-in has expired. On by default; false for pages that need no account and
   * for requests in the background.
   */
  isForceLogin?: boolean
}

export interface RequestOptions {
  method?: string
  header?: Record<string, string>
  /** Shows the loading indicator while the request runs. On by default. */
  isShowLoading?: boolean
  /** The caller tells the user about errors itself. */
  hasCallback?: boolean
  timeout?: number
  files?: HttpFile[]
  /** Passed to the sign-in page when the sign-in has expired. */
  obj?: Record<string, unknown>
}

interface SendOptions extends RequestOptions {
  /** A path below the server's address, or a full address. */
  url?: string
  data?: RequestData | null
  /** In place of `url`: the name of a setting with another server's address, and the path there. */
  [serverURL: `${string}URL`]: string | undefined
}

interface CallbackOptions<T> extends SendOptions {
  /**
   * If there is no token, the request isn't sent and the app restarts at the sign-in page. The field of the same name
   * in `data` is independent of this.
   */
  isForceLogin?: boolean
  success?: (answer: Answer<T>) => void
  fail?: ((failure: HttpFailure) => void) | null
  complete?: (() => void) | null
}

/** The server's answer, or the reason why none arrived. Neither if the user is no longer signed in. */
interface Outcome<T> {
  answer?: Answer<T>
  failure?: HttpFailure
}

/** The code of an answer to a user who is no longer signed in. */
export const notSignedIn = 1028
const expiredCodes: unknown[] = [notSignedIn, 99999]

function resolveAddress(options: SendOptions) {
  const key = Object.keys(options).find((name) => /(URL|Url|url)$/.test(name)) ?? 'url'
  const value = String(options[key as 'url'] ?? '')
  if (/^https?:/i.test(value)) return value
  const server = (uniEnvConfigParams as unknown as Record<string, unknown>)[key]
  return (typeof server === 'string' ? server : uniEnvConfigParams.baseURL) + value
}

let lastPagePath = ''
/** The path of the page that sends a request. Requests without an open page have that of the request before. */
function currentPagePath() {
  // During a call, this is the call's page, even though the user is still at the page below it.
  lastPagePath = shownPage()?.path.slice(1) ?? lastPagePath
  return lastPagePath
}

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const fieldsOf = ({ data }: SendOptions) => (isRecord(data) ? data : {})

/** Adds what the server must know about the user and the phone. Other servers learn nothing about them. */
function toHttp(options: SendOptions, accessToken: string): HttpRequest {
  const { data, header, method = 'GET', timeout } = options
  const files = options.files?.length ? options.files : undefined
  const address = resolveAddress(options)
  const isOwn = isOwnServer(address)
  const pagePath = currentPagePath()
  const { appId, wxMiniAppId, versionCode } = uniEnvConfigParams
  const headers: Record<string, string> = {
    ...(isOwn && {
      ...terminalHeaders(),
      companyId: headerText(currentCommunity()?.companyId),
      versionCode,
      wxMiniAppId,
      pagePath,
    }),
    'content-type': 'application/x-www-form-urlencoded',
    // The caller may name another community than the current one.
    ...header,
  }
  // The browser adds the type of an upload itself.
  if (files) delete headers['content-type']
  const fields = fieldsOf(options)
  const { isForceLogin = true } = fields
  const ownFields = { ...fields, accessToken, appId, wxMiniAppId, isForceLogin }
  return {
    address,
    method: files ? 'POST' : method.toUpperCase(),
    headers,
    params: Array.isArray(data) ? data : isOwn ? ownFields : fields,
    files,
    timeLimit: timeout,
  }
}

const reasonOf = ({ msg, message }: Answer) => msg || message || ''

async function send<T>(options: SendOptions): Promise<Outcome<T>> {
  const page = currentPage()
  const userToken = $getUserToken()
  const token = linkToken(options.url) || userToken
  const isUsersToken = token === userToken
  const request = toHttp(options, token)
  const endLoading = options.isShowLoading === false ? undefined : $showLoading()
  const reply = await sendHttp(request)
    .finally(waitForTapEnd)
    .finally(endLoading)
    .catch((failure: HttpFailure) => ({ failure }))

  const currentToken = $getUserToken()
  // The user who sent the request has signed out since, so nobody should see the answer. But a page that needs no account
  // stays open when the sign-in ends, and still waits for what anybody may ask.
  const hasSignedOut = isUsersToken && token !== '' && token !== currentToken
  const isForAnybody = () => fieldsOf(options).isForceLogin === false && page?.route.isPublic
  const isObsolete = hasSignedOut && !(currentToken === '' && isForAnybody())
  if ('failure' in reply) {
    if (reply.failure.cause === 'timeout') $showLog('请求状态', '请求超时')
    if (isObsolete) return {}
    noteMissingData(page)
    return reply
  }
  const { body } = reply
  const answer = (isRecord(body) ? body : { code: unreadable, msg: body }) as unknown as Answer<T>
  if (expiredCodes.includes(answer.code)) {
    const message = reasonOf(answer)
    const { isForceLogin = true } = fieldsOf(options)
    if (!isUsersToken) $showToast(message)
    else if (!currentToken || currentToken === token)
      endSignIn({ page, message, restart: isForceLogin === true, values: options.obj })
    return {}
  }
  return isObsolete ? {} : { answer }
}

/** Tells the user why the server has refused a request. */
function showRefusal(answer: Answer, { hasCallback, isShowLoading }: RequestOptions) {
  if (answer.code === undefined) {
    if (answer.status === 404) $showToast('接口地址找不到')
  } else if (answer.code !== 0 && answer.code !== unreadable && !hasCallback) {
    // If the user has waited for the answer, report the failure even if the server gives no reason.
    $showToast(reasonOf(answer) || (isShowLoading === false ? '' : $t('server_error', '服务错误')))
  }
}

/** For requests that report back through callbacks. The app's own code uses the functions below. */
export const $req = {
  request<T>(options: CallbackOptions<T>): void {
    const { success, fail, complete, hasCallback } = options
    const page = currentPage()
    const token = linkToken(options.url) || $getUserToken()
    if (options.isForceLogin && !token && !/login|mobile|password|email/.test(currentPagePath())) {
      $editUserInfo('isOpenNearField', false)
      return void restartAtSignIn(page)
    }

    function report({ answer, failure }: Outcome<T>) {
      if (answer) {
        success?.(answer)
        showRefusal(answer, options)
      } else if (failure && fail) {
        fail(failure)
      } else if (failure) {
        const isHandled = hasCallback && failure.cause === 'timeout'
        if (!isHandled && fieldsOf(options).needNetwork !== false) $showToast(networkErrorText())
      }
    }
    void send<T>(options)
      .then(report)
      .finally(() => (complete ? complete() : setTimeout(() => stopPullDownRefresh(page), 1000)))
  },
}

/**
 * Sends a request and never throws. `code` 0 is success. The user has been told about any other code, unless
 * `hasCallback` leaves that to the caller; `msg` then holds the message.
 */
export async function request<T = unknown>(
  path: string,
  data?: RequestData,
  options: RequestOptions = {},
): Promise<Answer<T>> {
  const { answer, failure } = await send<T>({ ...options, url: path, data })
  if (failure) {
    const msg = networkErrorText()
    if (!options.hasCallback) $showToast(msg)
    $showLog('no answer', { path: path.split('?')[0], cause: failure.cause })
    return { code: noAnswer, msg, data: undefined as T }
  }
  if (!answer) return { code: notSignedIn, msg: '', data: undefined as T }
  const isReadable = (answer.code ?? unreadable) !== unreadable
  const serverError = $t('server_error', '服务错误')
  if (!isReadable && !options.hasCallback) $showToast(serverError)
  // Replaces that message if there is a better one.
  showRefusal(answer, options)
  return isReadable
    ? { ...answer, msg: reasonOf(answer) }
    : { code: unreadable, msg: serverError, data: answer.data }
}

/** The same without the loading indicator: for pages that show their own loading state, or none. */
export const load = <T = unknown>(path: string, data?: RequestData, options?: RequestOptions) =>
  request<T>(path, data, { ...options, isShowLoading: false })

/** Tells the user of a refusal, unless `hasCallback` is set, but not of a lost connection: stored data is used then. */
export async function requestWithoutNetworkError<T>(
  path: string,
  data: Record<string, unknown>,
  options: RequestOptions,
) {
  const reply = await request<T>(path, data, { ...options, hasCallback: true })
  if (!options.hasCallback && ![0, noAnswer, notSignedIn].includes(reply.code)) $showToast(reply.msg)
  return reply
}

/** For lists without paging: some servers send null for an empty list, and an error may contain anything. */
export async function listOf<Row>(
  loading: Promise<Answer<Row[] | null | undefined>>,
): Promise<Answer<Row[]>> {
  const answer = await loading
  return { ...answer, data: Array.isArray(answer.data) ? answer.data : [] }
}
