// One HTTP request. Inside the shell, `fetch` goes through the phone's own HTTP client (see capacitor.config.ts).
import { bytes } from './bytes'
import { inShell, phoneSystem } from './shell'

export type Params = Record<string, unknown> | unknown[]

export interface HttpFile {
  name: string
  file: Blob
  fileName?: string
}

export interface HttpRequest {
  address: string
  method?: string
  headers?: Record<string, string>
  params?: Params
  /** Sent as a multipart upload, with `params` as form fields. */
  files?: HttpFile[]
  /** In ms. Default: 60000 for uploads, downloads and long bodies, otherwise 10000. */
  timeLimit?: number
}

export interface HttpAnswer {
  status: number
  /** The parsed JSON, or the text if it isn't JSON. */
  body: unknown
}

export class HttpFailure extends Error {
  constructor(
    readonly errMsg: string,
    readonly cause: 'timeout' | 'network',
  ) {
    super(errMsg)
  }
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null

function fieldText(value: unknown): string {
  if (Array.isArray(value) && !value.some(isRecord)) return value.join(',')
  return isRecord(value) ? JSON.stringify(value) : String(value ?? '')
}

/** Omits undefined values, joins lists with commas and writes records as JSON. */
export function formEncoded(params: Params) {
  return new URLSearchParams(
    Object.entries(params)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => [name, fieldText(value)]),
  ).toString()
}

export const withQuery = (address: string, query: string) =>
  query ? address + (address.includes('?') ? '&' : '?') + query : address

function multipart(params: Params, files: HttpFile[]) {
  const form = new FormData()
  for (const [name, value] of Object.entries(params)) {
    if (value !== undefined) form.append(name, fieldText(value))
  }
  for (const { name, file, fileName } of files) form.append(name, file, fileName ?? name)
  return form
}

type Client = (address: string, init: RequestInit & { headers: Record<string, string> }) => Promise<Response>

/**
 * Android's web view loads one thing at a time, the app's own pages included: a GET that the server doesn't answer
 * would block them all, and a POST would go on after the app has stopped waiting. Requests that go directly to the
 * phone's client block nothing and end in time. On an iPhone, that client would reorder the fields of an answer, and
 * with them the floors of a building.
 */
const asksPhone = inShell && phoneSystem === 'android'

const phoneClient =
  (responseType: 'text' | 'blob', timeLimit: number): Client =>
  async (address, { method, headers, body: sent }) => {
    const { CapacitorHttp } = await import('@capacitor/core')
    const {
      status,
      data,
      headers: answered,
    } = await CapacitorHttp.request({
      url: new URL(address, location.href).href,
      method,
      headers,
      data: sent,
      responseType,
      // End the request when the app stops waiting: it would otherwise go on burdening an overloaded server.
      connectTimeout: timeLimit,
      readTimeout: timeLimit,
    })
    const text = typeof data === 'string' ? data : JSON.stringify(data)
    // The body of an error arrives as text, even if a file was requested.
    const isFile = responseType === 'blob' && status < 300
    const body = isFile ? new Blob([bytes.fromBase64(text)]) : text || null
    return new Response(body, { status, headers: { date: answered.Date ?? answered.date ?? '' } })
  }

async function exchange<T>(
  request: HttpRequest,
  read: (response: Response) => Promise<T>,
  responseType: 'text' | 'blob' = 'text',
) {
  const { method = 'GET', headers = {}, params = {}, files } = request
  const inQuery = method === 'GET' && !files
  // The phone's own client accepts only ASCII addresses.
  const address = request.address.replace(/[^!-~]+/g, encodeURIComponent)
  const json = headers['content-type']?.startsWith('application/json')
  const text = inQuery || files ? '' : json ? JSON.stringify(params) : formEncoded(params)
  // Photos may also be sent as text in a field.
  const { timeLimit = files || text.length > 100_000 ? 60000 : 10000 } = request
  const client = asksPhone && !files ? phoneClient(responseType, timeLimit) : fetch
  const abort = new AbortController()
  const timer = setTimeout(() => abort.abort(), timeLimit)
  // The phone's own client may ignore the signal, so stop waiting here.
  const timeout = new Promise<never>((_, reject) => abort.signal.addEventListener('abort', reject))
  try {
    const answer = client(inQuery ? withQuery(address, formEncoded(params)) : address, {
      method,
      headers,
      signal: abort.signal,
      body: inQuery ? null : files ? multipart(params, files) : text,
    })
    return await Promise.race([answer.then(read), timeout])
  } catch (error) {
    if (abort.signal.aborted) throw new HttpFailure('request:fail timeout', 'timeout')
    throw new HttpFailure(`request:fail ${String(error)}`, 'network')
  } finally {
    clearTimeout(timer)
  }
}

/** Removes the nulls that the server leaves in lists of records. In other lists, the positions matter. */
const withoutEmptyRows = (_: string, value: unknown) =>
  Array.isArray(value) && value.every((row) => typeof row === 'object')
    ? value.filter((row) => row !== null)
    : (value as unknown)

/** A null after "[" or "," belongs to a list. Most answers have none, and parse faster without `withoutEmptyRows`. */
const hasEmptyRow = /[[,]\s*null\b/

const readBody = (text: string) =>
  JSON.parse(text, hasEmptyRow.test(text) ? withoutEmptyRows : undefined) as unknown

/** How far the phone's clock is ahead of the server's, in ms. Some people set theirs by hand. */
export let clockLead = 0

/** Throws an `HttpFailure` if no complete answer arrives. Error statuses don't throw. */
export function sendHttp(request: HttpRequest): Promise<HttpAnswer> {
  const sentAt = Date.now()
  return exchange(request, async (response) => {
    const answeredAt = Date.parse(response.headers.get('date') ?? '')
    if (answeredAt) clockLead = Math.max(0, sentAt - answeredAt)
    const text = await response.text()
    try {
      return { status: response.status, body: readBody(text) }
    } catch {
      return { status: response.status, body: text }
    }
  })
}

export function downloadHttp(address: string): Promise<Blob> {
  const read = async (response: Response) => {
    if (!response.ok) throw new Error(`status ${response.status}`)
    const file = await response.blob()
    if (file.size < Number(response.headers.get('content-length'))) throw new Error('cut short')
    return file
  }
  return exchange({ address, timeLimit: 60000 }, read, 'blob')
}
