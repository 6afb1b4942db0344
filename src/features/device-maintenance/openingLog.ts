// The openings that a door device has recorded, converted for the server's event log.
import { $formatTime } from '@/common/format'
import { $t } from '@/locale'
import type { OpeningLogEntry } from '@/platform/makerPlugins'
import { $getUserToken } from '@/records'
import { request } from '@/request'

type Way = readonly [
  name: string,
  opened: number,
  refused?: number,
  /** The field of the record that contains the card number or the password. */
  number?: 'cardno' | 'password',
]

// By the record's `type`. The numbers are the server's event codes for an opening and for a refusal. For the
// openings that the phone sends by itself, `common/sdkUtil/openRecords.ts` has its own table.
const ways = (): Record<number, Way> => ({
  1: [$t('bluetooth_key', '蓝牙开门'), 19, 79],
  2: [$t('slot_card_key', '刷卡开门'), 0, 47, 'cardno'],
  3: [$t('password_key', '密码开门'), 20, 77, 'password'],
  4: [$t('long_distance_key', '远程开门'), 8],
  5: [$t('touch_key', '触摸开门'), 122],
  6: [$t('fingerprint_key', '指纹开门'), 24, 65, 'cardno'],
  7: [$t('code_key', '二维码开门'), 23, 74],
  8: [$t('fixed_password_key', '固定密码开门'), 4, 50, 'password'],
})

export interface Opening {
  eventName?: string
  eventTime: string
  /** The server gets the text that the page shows, not a code. */
  eventResult: string
  /** The card number, or the password in plain text. */
  number: string
  devSn: string
  eventType?: number
}

export interface OpeningRow {
  opening: Opening
  /** `number` as the page shows it, with asterisks in place of a password. */
  shownNumber: string
}

/** Newest first. */
export function rowsOf(devSn: string, log: OpeningLogEntry[]): OpeningRow[] {
  const known = ways()
  return log
    .map(({ type, result, date, ...entry }) => {
      const [eventName, opened, refused, field] = known[type] ?? []
      const number = (field && entry[field]) ?? ''
      const code = String(result)
      const opening = {
        eventName,
        eventTime: $formatTime(date),
        eventResult: code === '0' ? $t('open_success', '开门成功') : $t('open_fail', '开门失败'),
        number,
        devSn,
        eventType: code === '0' ? opened : code === '1' ? refused : undefined,
      }
      return { opening, shownNumber: field === 'password' ? '*'.repeat(number.length) : number }
    })
    .sort((one, other) => (one.opening.eventTime < other.opening.eventTime ? 1 : -1))
}

export const sendOpenings = (rows: OpeningRow[]) =>
  request(
    `/accEventlog/app/add?accessToken=${encodeURIComponent($getUserToken())}`,
    rows.map(({ opening }) => opening),
    { method: 'POST', header: { 'content-type': 'application/json' } },
  )
