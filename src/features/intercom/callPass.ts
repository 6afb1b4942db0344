// The credentials with which the phone joins a call's video room.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { base64 } from '@/platform/bytes'
import type { RoomPass } from '@/platform/videoRoom'
import { wait } from '@/platform/wait'
import { isAnswerLost, load, notSignedIn, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** The server's record of a room that the phone may join. */
export interface RoomAnswer {
  trtcAppId: string | number
  trtcUserId: string
  trtcSign: string
  trtcRoomId: string | number
  /** Serial of the station at the other end. */
  devSn?: string
}

export type CallPass = RoomPass & Pick<RoomAnswer, 'devSn'>

/** Undefined if the server refuses. The user has been told why. */
export async function passFrom(answer: Promise<Answer<RoomAnswer>>): Promise<CallPass | undefined> {
  const { code, data, msg } = await answer
  if (code !== 0) {
    if (!msg && code !== notSignedIn) $showToast($t('call_fail', '呼叫失败'))
    return
  }
  const { trtcRoomId, trtcAppId, trtcUserId: userID, trtcSign: userSig, devSn } = data
  return { roomID: Number(trtcRoomId), sdkAppID: Number(trtcAppId), userID, userSig, devSn }
}

/** How long the phone waits for the other side, in ms. */
export const timeToJoin = 20000

/** Asks again until a readable answer arrives, because the visitor is waiting. The user hears of the first error only. */
async function requestPass(path: string, data: { roomId: number; userId: string }) {
  const begin = performance.now()
  let answer = await load<RoomAnswer>(path, data)
  while (isAnswerLost(answer.code) && performance.now() - begin < timeToJoin) {
    await wait(1000)
    answer = await load(path, data, { hasCallback: true })
    if (answer.code !== 0 && !isAnswerLost(answer.code)) $showToast(answer.msg)
  }
  return answer
}

/** From the server, if the settings name an operation for it. Otherwise, the phone signs for itself (trials only). */
export async function fetchCallPass(roomID: number, userID: string): Promise<CallPass | undefined> {
  const { callPassOperation } = uniEnvConfigParams
  if (!callPassOperation) return { roomID, userID, ...(await genTestUserSig(userID)) }
  return passFrom(requestPass(callPassOperation, { roomId: roomID, userId: userID }))
}

const lifetime = 604800
const utf8 = (text: string) => new TextEncoder().encode(text)

// Writes the zlib format without compressing anything: Safari before 16.4 has no `CompressionStream`.
function toZlib(text: string) {
  const bytes = utf8(text)
  const { length } = bytes
  let [sum, sums] = [1, 0]
  for (const byte of bytes) {
    sum = (sum + byte) % 65521
    sums = (sums + sum) % 65521
  }
  // `Uint8Array.of` keeps only the lowest byte of each number.
  const head = [0x78, 1, 1, length, length >> 8, ~length, ~length >> 8]
  return Uint8Array.of(...head, ...bytes, sums >> 8, sums, sum >> 8, sum)
}

/** Signs on the phone, in the format that the real-time service has published. */
export async function genTestUserSig(userID: string) {
  const { TRTCSDKAPPID, TRTCSECRET } = uniEnvConfigParams
  const sdkAppID = Number(TRTCSDKAPPID)
  if (!sdkAppID || !TRTCSECRET) return { sdkAppID, userSig: '' }
  const fields = {
    'TLS.identifier': userID,
    'TLS.sdkappid': sdkAppID,
    'TLS.time': Math.floor(Date.now() / 1000),
    'TLS.expire': lifetime,
  }
  const lines = Object.entries(fields).map(([name, value]) => `${name}:${value}\n`)
  const algorithm = { name: 'HMAC', hash: 'SHA-256' }
  const key = await crypto.subtle.importKey('raw', utf8(TRTCSECRET), algorithm, false, ['sign'])
  const signature = await crypto.subtle.sign('HMAC', key, utf8(lines.join('')))
  const record = { 'TLS.ver': '2.0', ...fields, 'TLS.sig': base64(new Uint8Array(signature)) }
  const letters: Record<string, string> = { '+': '*', '/': '-', '=': '_' }
  const userSig = base64(toZlib(JSON.stringify(record))).replace(/[+/=]/g, (letter) => letters[letter]!)
  return { sdkAppID, userSig }
}
