// What the lanes' cameras see: a car drives out, again and again.
import { readFileSync } from 'node:fs'

export const laneVideoPath = '/app/sample/lane.webm'

export function laneVideo({ pathname }: URL) {
  if (pathname !== laneVideoPath) return
  const clip = readFileSync(new URL('./laneVideo.webm', import.meta.url))
  return new Response(new Uint8Array(clip), { headers: { 'content-type': 'video/webm' } })
}
