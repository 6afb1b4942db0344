// One HTTP exchange. Inside the shell `fetch` leaves through the phone itself (see capacitor.config.ts).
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
  /** Sent as a multipart upload with the parameters as form fields. */
  files?: HttpFile[]
  /** Milliseconds; 10000 for a request and 60000 for an upload or download when not given. */
  timeLimit?: number
  signal?: AbortSignal
}

export interface HttpAnswer {
  status: number
  /** The JSON value of the answer, or its text when it is no JSON. */
  body: unknown
}

export class HttpFailure extends Error {
  constructor(
    readonly errMsg: string,
    readonly cause: 'timeout' | 'abort' | 'network',
  ) {
    super(errMsg)
  }
}

const isRecord = (value: unknown) => typeof value === 'object' && value !== null

function fieldText(value: unknown): string {
  if (Array.isArray(value) && !value.some(isRecord)) return value.join(',')
  return isRecord(value) ? JSON.stringify(value) : String(value ?? '')
}

/** Form-encoded; a field without a value is left out, a list travels joined by commas and a record as JSON text. */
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
 * Android's web view fetches one thing after the other, the app's own pages too, and would wait with all of them for a
 * server that doesn't answer a GET. What the phone's client is asked for directly holds up nothing. An iPhone's client
 * would shuffle the fields of the answer, which name a building's floors.
 */
const asksPhone = inShell && phoneSystem === 'android'

const phoneClient =
  (responseType: 'text' | 'blob'): Client =>
  async (address, { method, headers }) => {
    const { CapacitorHttp } = await import('@capacitor/core')
    const { status, data } = await CapacitorHttp.request({
      url: new URL(address, location.href).href,
      method,
      headers,
      responseType,
      connectTimeout: 60000,
      readTimeout: 60000,
    })
    const text = typeof data === 'string' ? data : JSON.stringify(data)
    // What a refusal says comes as text all the same.
    const isFile = responseType === 'blob' && status < 300
    return new Response(isFile ? new Blob([bytes.fromBase64(text)]) : text || null, { status })
  }

async function exchange<T>(
  request: HttpRequest,
  read: (response: Response) => Promise<T>,
  responseType: 'text' | 'blob' = 'text',
) {
  const { method = 'GET', headers = {}, params = {}, files, signal } = request
  const inQuery = method === 'GET' && !files
  const client = asksPhone && inQuery ? phoneClient(responseType) : fetch
  // The phone's own client takes no other letters.
  const address = request.address.replace(/[^!-~]+/g, encodeURIComponent)
  const json = headers['content-type']?.startsWith('application/json')
  const text = inQuery || files ? '' : json ? JSON.stringify(params) : formEncoded(params)
  // Photos also travel as text, in a field.
  const { timeLimit = files || text.length > 100_000 ? 60000 : 10000 } = request
  const abort = new AbortController()
  let cause = 'network' as HttpFailure['cause']
  const end = (why: 'timeout' | 'abort') => {
    cause = why
    abort.abort()
  }
  const stop = () => end('abort')
  const timer = setTimeout(end, timeLimit, 'timeout')
  signal?.addEventListener('abort', stop)
  // The phone's own client may not hear the signal, so the wait itself ends with it.
  const given = new Promise<never>((_, reject) =>
    abort.signal.addEventListener('abort', () => reject(abort.signal)),
  )
  try {
    if (signal?.aborted) stop()
    const answer = client(inQuery ? withQuery(address, formEncoded(params)) : address, {
      method,
      headers,
      signal: abort.signal,
      body: inQuery ? null : files ? multipart(params, files) : text,
    })
    return await Promise.race([answer.then(read), given])
  } catch (error) {
    throw new HttpFailure(
      cause === 'network' ? `request:fail ${String(error)}` : `request:fail ${cause}`,
      cause,
    )
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', stop)
  }
}

/** The rows of a list stand without one that the server leaves empty. Where there are other values, places count. */
const withoutEmptyRows = (_: string, value: unknown) =>
  Array.isArray(value) && value.every((row) => typeof row === 'object')
    ? value.filter((row) => row !== null)
    : (value as unknown)

/** Only lists have a null without a name before it. Most answers have none, and are read faster. */
const hasEmptyRow = /[[,]\s*null\b/

const readBody = (text: string) =>
  JSON.parse(text, hasEmptyRow.test(text) ? withoutEmptyRows : undefined) as unknown

/** Fails with an `HttpFailure` when no whole answer comes; any answer, whatever its status, is an answer. */
export function sendHttp(request: HttpRequest): Promise<HttpAnswer> {
  return exchange(request, async (response) => {
    const text = await response.text()
    try {
      return { status: response.status, body: readBody(text) }
    } catch {
      return { status: response.status, body: text }
    }
  })
}

export function downloadHttp(address: string, timeLimit = 60000, signal?: AbortSignal): Promise<Blob> {
  const read = async (response: Response) => {
    if (!response.ok) throw new Error(`status ${response.status}`)
    const file = await response.blob()
    if (file.size < Number(response.headers.get('content-length'))) throw new Error('cut short')
    return file
  }
  return exchange({ address, timeLimit, signal }, read, 'blob')
}
