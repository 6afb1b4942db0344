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
import { wait } from '@/platform/wait'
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
  /** Shows the loading indicator while the request runs. On by default. */
  isShowLoading?: boolean
  /** The caller tells the user about errors itself. */
  hasCallback?: boolean
  timeout?: number
  files?: HttpFile[]
  /** Passed to the sign-in page when the sign-in has expired. */
  obj?: Record<string, unknown>
  /** If there is no token, the request isn't sent and the app restarts at the sign-in page. */
  isForceLogin?: boolean
  success?: (answer: Answer<T>) => void
  fail?: ((failure: HttpFailure) => void) | null
  complete?: (() => void) | null
  /** In place of `url`: the name of a setting with another server's address, and the path there. */
  [serverURL: `${string}URL`]: string | undefined
}

const signInPage = '/sub-package/pages/login/login'
const expiredCodes: unknown[] = [1028, 99999]

const expiryListeners = new Set<() => void>()
/** Called when the server reports that the sign-in has expired. */
export const onSignInExpired = (listener: () => void) => void expiryListeners.add(listener)

function resolveAddress(options: RequestOptions) {
  const key = Object.keys(options).find((name) => /(URL|Url|url)$/.test(name)) ?? 'url'
  const value = String(options[key as 'url'] ?? '')
  if (/^https?:/i.test(value)) return value
  const server = (uniEnvConfigParams as unknown as Record<string, unknown>)[key]
  return (typeof server === 'string' ? server : uniEnvConfigParams.baseURL) + value
}

/** Pages that may lack data, because an answer got lost. */
const lacking = new WeakSet<OpenPage>()

/** Call this when the phone is online again. If it stays online, the current page reloads what it has missed. */
export const readMissed = () =>
  void setTimeout(() => {
    const page = topPage()
    if (page && !isOffline() && lacking.delete(page)) void refreshTopPage()
  }, 1000)

/** The path of the page that sent the last request. Requests without an open page use it, too. */
let pagePath = ''

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

let leadsToSignIn = false

/** Opens the sign-in page once, even if many requests expire together, and not for a `page` that has closed. */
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
    // Pages that need no account show these records, and the user may have lost the phone.
    removeStored('scanCodeOpenDoorPhone', 'visitedEmpHistory', 'auditDetails', 'personalCodeData')
    removeStored('homeInfo', 'nickname', 'verifyStatus')
    expiryListeners.forEach((leave) => leave())
  }
  if (!restarts) return
  const first = stack[0]
  // Without the sign-in page's own `originalData`, which would double in length each time.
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
  // During a call, this is the call's page, even though the user is still at the page below it.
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
    // The caller may name another community than the current one.
    ...options.header,
    'content-type': contentType,
  }
  const endLoading = options.isShowLoading === false ? undefined : $showLoading()

  const isUsers = token === userToken
  /** The user who sent the request has signed out since, so nobody should see the answer. */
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
      // If the user has waited for the answer, report the failure even if the server gives no reason.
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

/** Codes of answers that the app itself creates. Not -1, with which some servers refuse. */
export const noAnswer = -10001
const noSense = -10000
export const notSignedIn = 1028

/** Whether it is unknown if the server has carried out the request. */
export const isLost = (code: number) => code === noAnswer || code === noSense

/** How long `surely` waits for a lost connection to come back, in seconds. */
const patience = 20

/**
 * For requests that mustn't be sent twice: if the answer gets lost, `isDone` checks whether the request has arrived.
 * The server's answer itself stays lost.
 */
export async function surely<T>(
  asked: Promise<Answer<T>>,
  isDone: () => Promise<boolean>,
): Promise<Answer<T>> {
  // If the phone is offline, the request never left it, so there is nothing to wait for.
  const longest = isOffline() ? 0 : patience
  const answer = await asked
  if (!isLost(answer.code)) return answer
  const endLoading = $showLoading()
  let isTaken = await isDone()
  for (let second = 0; !isTaken && isOffline() && second < longest; second++) {
    await wait(1000)
    isTaken = !isOffline() && (await isDone())
  }
  endLoading()
  return isTaken ? { ...answer, code: 0, msg: '' } : answer
}

/** For lists without paging: some servers send null for an empty list, and an error may contain anything. */
export async function listOf<Row>(asked: Promise<Answer<Row[] | null | undefined>>): Promise<Answer<Row[]>> {
  const answer = await asked
  return { ...answer, data: Array.isArray(answer.data) ? answer.data : [] }
}

/**
 * Sends a request and never throws. `code` 0 is success. The user has been told about any other code, unless
 * `hasCallback` leaves that to the caller; `msg` then holds the message.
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
        // If the sign-in has expired, neither `success` nor `fail` has run.
        resolve({ code: notSignedIn, msg: '', data: undefined as T })
        endRefresh(page)
      },
    })
  })
}
