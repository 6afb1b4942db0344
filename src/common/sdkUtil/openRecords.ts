// Sends the openings that door devices have recorded to the server. They stay on the phone until the server has them.
import { getFormatTimeStr } from '@/common/format'
import { sendHttp, type HttpFailure } from '@/platform/http'
import { $showLog } from '@/platform/log'
import type { Device, OpeningLogEntry } from '@/platform/makerPlugins'
import { readStored, store } from '@/platform/storage'
import { $getUserInfo, type UserRecord } from '@/records'
import { uniEnvConfigParams } from '@/settings'

export interface OpenRecord {
  devSn?: string
  /** The server's event code. */
  eventType?: number
  eventTime: string
  /** The card, password or identity number that opened the door. */
  number?: string
}

type NumberField = 'cardno' | 'password' | 'identity'

/**
 * By the record's `type`: the server's codes for an opening and for a refusal, and the field that holds the number. The
 * log that staff send has its own table in `device-maintenance/openingLog.ts`, with other codes for types 4 and 5.
 */
const events: Record<number, readonly [opened: number, refused: number, number?: NumberField]> = {
  1: [19, 79],
  2: [0, 47, 'cardno'],
  3: [20, 77, 'password'],
  4: [999, 999],
  5: [999, 999],
  6: [24, 65, 'cardno'],
  7: [23, 74],
  8: [4, 50, 'password'],
  9: [67, 68, 'identity'],
}

export const filterOpenDoorType = (records: readonly OpeningLogEntry[], { devSn }: Device): OpenRecord[] =>
  records.map((record) => {
    const row = { devSn, eventTime: getFormatTimeStr(record.date) }
    const event = events[record.type]
    if (!event) return row
    const [opened, refused, field] = event
    const eventType = String(record.result) === '0' ? opened : refused
    return { ...row, eventType, number: (field && record[field]) ?? '' }
  })

const queueKey = 'notUploadedRecord'
/** The server logs an opening for the user who sends it, so each one waits until its own user is signed in. */
type QueuedRecord = OpenRecord & { userId?: UserRecord['id'] }
const readQueue = (userId: UserRecord['id']) => {
  const rows = readStored<QueuedRecord[]>(queueKey) ?? []
  const isOwn = (row: QueuedRecord) => row.userId === undefined || row.userId === userId
  return { own: rows.filter(isOwn), others: rows.filter((row) => !isOwn(row)) }
}

/**
 * Adds new rows in front, so that those being uploaded stay at the end of the queue. Drops rows that arrive after a
 * sign-out: the server would log them for the next user.
 */
export async function addBluetoothOpenDoorRecord(rows: readonly OpenRecord[]) {
  const { accessToken, id: userId } = $getUserInfo() ?? {}
  if (!accessToken) return
  const { own, others } = readQueue(userId)
  store(queueKey, [...rows.map((row) => ({ ...row, userId })), ...own, ...others])
  await upload()
}

let isUploading = false

async function upload() {
  if (isUploading) return
  isUploading = true
  for (;;) {
    // Another user may sign in before the server answers.
    const userId = $getUserInfo()?.id
    const rows = readQueue(userId).own
    if (!rows.length || !(await isAccepted(rows))) break
    const { own, others } = readQueue(userId)
    store(queueKey, [...own.slice(0, -rows.length), ...others])
  }
  isUploading = false
}

async function isAccepted(rows: QueuedRecord[]) {
  const accessToken = $getUserInfo()?.accessToken
  if (!accessToken) return false
  try {
    const { body } = await sendHttp({
      address: `${uniEnvConfigParams.baseURL}/accEventlog/app/add?accessToken=${encodeURIComponent(accessToken)}`,
      method: 'POST',
      headers: { 'content-type': 'application/json' },
      params: rows.map((row) => ({ ...row, userId: undefined })),
      timeLimit: 60000,
    })
    return (body as { code?: number } | null)?.code === 0
  } catch (error) {
    $showLog('open records wait', (error as HttpFailure).cause)
    return false
  }
}
