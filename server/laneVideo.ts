// The video from the lanes' cameras: a car drives out.
import { readFileSync } from 'node:fs'

export const laneVideoPath = '/app/sample/lane.webm'

export function laneVideo({ pathname }: URL) {
  if (pathname !== laneVideoPath) return
  const clip = readFileSync(new URL('./laneVideo.webm', import.meta.url))
  return new Response(new Uint8Array(clip), { headers: { 'content-type': 'video/webm' } })
}
