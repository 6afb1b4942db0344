import type { Reply } from './reply.ts'

/** The QR code on a public door, and what happens when it is scanned. */
export interface PublicDoorCode {
  virtualSn: string
  /** Empty until the code is activated. */
  devSn: string
  isExpired?: boolean
  /** The door's answer if it refuses to open. */
  refusal?: Reply
  /** The courier companies that may pass. Without a list, all of them may. */
  supportIdentityCode?: string[]
  isSupportVis?: number
}

/** To try a code, open `#/public-page/pages/open-door/open-door?scene=8800000001`. */
export const doorCodes: PublicDoorCode[] = [
  { virtualSn: '8800000001', devSn: '1700000001' },
  { virtualSn: '8800000002', devSn: '1700000003', supportIdentityCode: ['0201', '0303'], isSupportVis: 0 },
  { virtualSn: '8800000003', devSn: '' },
  { virtualSn: '8800000004', devSn: '1700000001', isExpired: true },
  {
    virtualSn: '8800000005',
    devSn: '1700000002',
    refusal: { code: 10001, msg: '夜间不对快递开放，请联系门岗' },
  },
  { virtualSn: '8800000006', devSn: '1700000009' },
]
