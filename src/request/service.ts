// The request service: nearly every call to the application server passes through here.
import { $t } from '@/locale'
import {
  $showLoading,
  $showToast,
  refreshTopPage,
  restartAt,
  shownPage,
  stack,
  stopPullDownRefresh,
  topPage,
  type OpenPage,
} from '@/navigation'
import { HttpFailure, sendHttp, type HttpFile, type Params } from '@/platform/http'
import { $showLog } from '@/platform/log'
import { removeStored } from '@/platform/storage'
import { afterTap } from '@/platform/taps'
import { $editUserInfo, $getAppInfo, $getUserToken, currentCommunity } from '@/records'
import { uniEnvConfigParams } from '@/settings'
import { headerText, isOwnServer, terminalHeaders } from './headers'
import { linkToken } from './linkToken'

/** What the server answers; `code` 0 is success. */
export interface Answer<T = unknown> {
  code: number
  msg: string
  data: T
  message?: string
  status?: number
}

export interface RequestOptions<T = unknown> {
  /** A path below the server's address, or a full address. */
  url?: string
  data?: Params | null
  method?: string
  header?: Record<string, string>
  /** Shows the loading indicator while the request runs. */
  isShowLoading?: boolean
  /** The caller handles refusals itself. */
  hasCallback?: boolean
  timeout?: number
  files?: HttpFile[]
  /** Handed to the sign-in page when the sign-in has expired. */
  obj?: Record<string, unknown>
  /** Without a token the request is not sent, and the app restarts at the sign-in page. */
  isForceLogin?: boolean
  success?: (answer: Answer<T>) => void
  fail?: ((failure: HttpFailure) => void) | null
  complete?: (() => void) | null
  /** Another key that ends in "URL" names the setting with the address of another server. */
  [serverURL: `${string}URL`]: string | undefined
}

const signInPage = '/sub-package/pages/login/login'
const expiredCodes: unknown[] = [1028, 99999]

const expiryListeners = new Set<() => void>()
/** Called when the server has ended the sign-in. */
export const onSignInExpired = (listener: () => void) => void expiryListeners.add(listener)

function resolveAddress(options: RequestOptions) {
  const key = Object.keys(options).find((name) => /(URL|Url|url)$/.test(name)) ?? 'url'
  const value = String(options[key as 'url'] ?? '')
  if (/^https?:/i.test(value)) return value
  const server = (uniEnvConfigParams as unknown as Record<string, unknown>)[key]
  return (typeof server === 'string' ? server : uniEnvConfigParams.baseURL) + value
}

/** Pages that may still lack an answer that got lost. */
const lacking = new WeakSet<OpenPage>()

/** For a phone that is online again: once it stays so, shows what has become of what was sent or couldn't be read. */
export const readMissed = () =>
  void setTimeout(() => {
    const page = topPage()
    if (page && !isOffline() && lacking.delete(page)) void refreshTopPage()
  }, 1000)

/** The route that the last request came from; a request made while no page is open carries it too. */
let pagePath = ''

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

let leadsToSignIn = false

/** Many requests may end at once: the sign-in page opens for the first, and not for a `page` that has gone. */
function askForSignIn(page: OpenPage | undefined, values?: Record<string, unknown>) {
  if (leadsToSignIn || page?.path === signInPage || (page && !stack.includes(page))) return false
  leadsToSignIn = true
  void restartAt(signInPage, values).finally(() => (leadsToSignIn = false))
  return true
}

function expire(answer: Answer, options: RequestOptions, page: OpenPage | undefined, restarts: boolean) {
  const isFirst = $getUserToken() !== ''
  if (isFirst) {
    removeStored('accessToken', 'ifLogin', 'userInfo', 'loginInfo', 'hasCheckedDevGroupAuthInSession')
    // The user may have lost the phone, and pages that need no account show these.
    removeStored('scanCodeOpenDoorPhone', 'visitedEmpHistory', 'auditDetails', 'personalCodeData')
    removeStored('homeInfo', 'nickname', 'verifyStatus')
    expiryListeners.forEach((leave) => leave())
  }
  if (!restarts) return
  const first = stack[0]
  // Not that of the sign-in page itself: it would be twice as long each time.
  const query = { ...first?.query, originalData: undefined }
  const originalData = { ...query, ...options.obj, originalRoute: first?.path.slice(1) }
  if (!askForSignIn(isFirst ? undefined : page, { originalData })) return
  $showToast(answer.msg || answer.message || '')
}

export const isOffline = () => $getAppInfo().networkType === 'none'

export const networkText = () =>
  isOffline() ? $t('network', '网络已断开') : $t('common.timeout', '网络超时')

function request<T>(options: RequestOptions<T>): void {
  const page = topPage()
  // A call tells its own, though the user is still at the page below it.
  pagePath = shownPage()?.path.slice(1) ?? pagePath
  const userToken = $getUserToken()
  const given = (Array.isArray(options.data) ? {} : (options.data ?? {})) as Record<string, unknown>
  const token = linkToken(options.url) || userToken
  if (options.isForceLogin && !token && !/login|mobile|password|email/.test(pagePath)) {
    $editUserInfo('isOpenNearField', false)
    return void askForSignIn(page)
  }

  const { appId, wxMiniAppId, versionCode } = uniEnvConfigParams
  const address = resolveAddress(options as RequestOptions)
  const known = isOwnServer(address)
  const isList = Array.isArray(options.data)
  const isForceLogin = given.isForceLogin ?? true
  const common = { accessToken: token, appId, wxMiniAppId, isForceLogin }
  const contentType = options.header?.['content-type'] ?? 'application/x-www-form-urlencoded'
  const headers = {
    ...(known && {
      ...terminalHeaders(),
      companyId: headerText(currentCommunity()?.companyId),
      versionCode,
      wxMiniAppId,
      pagePath,
    }),
    // Also for another community than the current one.
    ...options.header,
    'content-type': contentType,
  }
  const endLoading = options.isShowLoading === false ? undefined : $showLoading()

  const isUsers = token === userToken
  /** The user who asked has signed out since: the answer is nobody's any more. */
  const isNobodys = () => isUsers && token !== '' && token !== $getUserToken()

  function handle(body: unknown) {
    const current = $getUserToken()
    if (isRecord(body) && expiredCodes.includes(body.code)) {
      const answer = body as unknown as Answer
      if (!isUsers) $showToast(answer.msg || answer.message || '')
      else if (!current || current === token)
        expire(answer, options as RequestOptions, page, isForceLogin === true)
      return
    }
    if (isNobodys()) return
    if (!isRecord(body)) return options.success?.({ code: -10000, msg: body as string, data: undefined as T })
    const answer = body as unknown as Answer<T>
    options.success?.(answer)
    if (answer.code === undefined) {
      if (answer.status === 404) $showToast('接口地址找不到')
    } else if (answer.code !== 0 && !options.hasCallback) {
      // Who has waited for it learns that it has failed, also where the server finds no words.
      $showToast(answer.msg || answer.message || (endLoading ? $t('server_error', '服务错误') : ''))
    }
  }

  function handleFailure(failure: HttpFailure) {
    const isLate = failure.cause === 'timeout'
    if (isLate) $showLog('请求状态', '请求超时')
    if (isNobodys()) return
    if (page) lacking.add(page)
    if (options.fail) return options.fail(failure)
    const quiet = given.needNetwork === false || (isLate && options.hasCallback)
    if (!quiet) $showToast(networkText())
  }

  const params = isList ? options.data! : known ? { ...given, ...common } : given
  const { 'content-type': _, ...uploadHeaders } = headers
  void sendHttp({
    address,
    method: options.files?.length ? 'POST' : (options.method?.toUpperCase() ?? 'GET'),
    headers: options.files?.length ? uploadHeaders : headers,
    params,
    files: options.files?.length ? options.files : undefined,
    timeLimit: options.timeout,
  })
    .finally(afterTap)
    .finally(endLoading)
    .then(({ body }) => handle(body), handleFailure)
    .finally(() => {
      if (options.complete) options.complete()
      else endRefresh(page)
    })
}

const endRefresh = (page = topPage()) => void setTimeout(() => stopPullDownRefresh(page), 1000)

export const $req = { request }

export type AskOptions = Pick<
  RequestOptions,
  'method' | 'header' | 'isShowLoading' | 'hasCallback' | 'timeout' | 'files' | 'obj'
>

/** The codes of an `Answer` that no server sent. -1 is how some servers refuse. */
export const noAnswer = -10001
const noSense = -10000
export const notSignedIn = 1028

/** Whether nobody knows if the server has done what it was asked for. */
export const isLost = (code: number) => code === noAnswer || code === noSense

/** So long does what can't be sent twice wait for a connection that has gone with its answer, in seconds. */
const patience = 20

/**
 * For what can't be sent twice: where its answer gets lost, `isDone` looks whether it has arrived all the same. The
 * server's own words are lost then.
 */
export async function surely<T>(
  asked: Promise<Answer<T>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<T>> {
  // What hasn't left the phone isn't waited for.
  const longest = isOffline() ? 0 : patience
  const answer = await asked
  if (!isLost(answer.code)) return answer
  const endLoading = $showLoading()
  let isTaken = await isDone()
  for (let second = 0; !isTaken && isOffline() && second < longest; second++) {
    await new Promise((resolve) => setTimeout(resolve, 1000))
    isTaken = !isOffline() && (await isDone())
  }
  endLoading()
  return isTaken ? { ...answer, code: 0, msg: '' } : answer
}

/** For a list that comes whole: some servers send null where there is nothing, and a refusal may bring anything. */
export async function listOf<Row>(asked: Promise<Answer<Row[] | null | undefined>>): Promise<Answer<Row[]>> {
  const answer = await asked
  return { ...answer, data: Array.isArray(answer.data) ? answer.data : [] }
}

/**
 * Asks the server and always settles, never throws. `code` 0 is success. The user has been told of anything
 * else, unless `hasCallback` leaves that to the caller: `msg` then holds what there is to say.
 */
export function ask<T = unknown>(path: string, data?: Params, options: AskOptions = {}): Promise<Answer<T>> {
  const page = topPage()
  return new Promise((resolve) => {
    request<T>({
      ...options,
      url: path,
      data,
      success(answer) {
        if ((answer.code ?? noSense) !== noSense)
          return resolve({ ...answer, msg: answer.msg || answer.message || '' })
        const msg = $t('server_error', '服务错误')
        if (!options.hasCallback && answer.status !== 404) $showToast(msg)
        resolve({ code: noSense, msg, data: answer.data })
      },
      fail(failure) {
        const msg = networkText()
        if (!options.hasCallback) $showToast(msg)
        resolve({ code: noAnswer, msg, data: undefined as T })
        $showLog('no answer', { path: path.split('?')[0], cause: failure.cause })
      },
      complete() {
        // Neither of the two above has run when the sign-in has ended.
        resolve({ code: notSignedIn, msg: '', data: undefined as T })
        endRefresh(page)
      },
    })
  })
}
