// A stand-in for the application server, which answers from memory.
import { handlers } from './handlers.ts'
import { laneVideo } from './laneVideo.ts'
import { drawPicture } from './pictures.ts'
import { state } from './state.ts'
import type { Person } from './people.ts'
import { refuse, type Ask } from './reply.ts'
import { playedSound } from './sounds.ts'
import { uploadedFile } from './uploads.ts'
import { webPage } from './webPages.ts'

export async function readAsk(request: Request, url: URL): Promise<Omit<Ask, 'user'>> {
  const ask: Omit<Ask, 'user'> = {
    params: Object.fromEntries(url.searchParams),
    files: {},
    headers: request.headers,
  }
  const type = request.headers.get('content-type') ?? ''
  if (request.method === 'GET') return ask
  if (type.includes('json')) return { ...ask, json: await request.json() }
  for (const [name, value] of await request.formData()) {
    if (typeof value === 'string') ask.params[name] = value
    else ask.files[name] = value
  }
  return ask
}

/** Answers a request, or returns `undefined` if the path doesn't belong to the application server. */
export async function answer(request: Request): Promise<Response | undefined> {
  const url = new URL(request.url)
  const file = drawPicture(url) ?? playedSound(url) ?? uploadedFile(url) ?? laneVideo(url) ?? webPage(url)
  if (file) return file
  const handler = handlers[url.pathname]
  if (!handler) {
    // This looks like an operation but has no handler. Answer as the real server does.
    if (/^\/[A-Za-z]+\/(app|h5|web)\/\w+$/.test(url.pathname))
      return Response.json({ status: 404 }, { status: 404 })
    return
  }
  const ask = await readAsk(request, url)
  const user = state.people.find(({ accessToken }) => accessToken && accessToken === ask.params.accessToken)
  if (typeof handler === 'function' && !user) return Response.json(refuse('登录已过期，请重新登录', 1028))
  const respond = typeof handler === 'function' ? handler : handler.open
  return Response.json(await respond({ ...ask, user: user as Person }))
}
