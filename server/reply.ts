import type { Person } from './people.ts'

export interface Ask {
  /** The fields of the query or the form. A JSON body is in `json` instead. */
  params: Record<string, string>
  json?: unknown
  files: Record<string, File>
  headers: Headers
  /** The user whom the access token identifies. In handlers marked `open`, this may be `undefined`. */
  user: Person
}

export interface Reply {
  code: number
  msg: string
  data?: unknown
}

export type Handler = (ask: Ask) => Reply | Promise<Reply>
export type Handlers = Record<string, Handler | { open: Handler }>

export const ok = (data?: unknown, msg = '操作成功'): Reply => ({ code: 0, msg, data })
export const refuse = (msg: string, code = 1): Reply => ({ code, msg })

/** One page of a list. `currPage` starts at 1, `pageSize` is 10 by default. */
export function paged(rows: readonly unknown[], { currPage = '1', pageSize = '10' }: Record<string, string>) {
  const from = (Number(currPage) - 1) * Number(pageSize)
  return ok({ list: rows.slice(from, from + Number(pageSize)), totalCount: rows.length })
}
