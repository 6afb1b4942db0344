import { simulatesPhone } from './shell'

/** The phone number that the chat app has for the user, encrypted for the server. */
export interface SealedNumber {
  encryptedData: string
  iv: string
}

/**
 * Asks the user to share their phone number. Returns null if they refuse, and undefined where the app can't ask: only
 * the chat app's own mini-programs can.
 */
export async function askPhoneNumber(): Promise<SealedNumber | null | undefined> {
  if (!simulatesPhone) return
  const { showSimulatedSheet } = await import('./simulatedSheet')
  const number = await showSimulatedSheet('模拟微信授权', '允许获取你绑定的手机号？', {
    refuse: '拒绝',
    '13900000103': '139****0103',
    '13900000105': '139****0105',
  })
  return number && number !== 'refuse' ? { encryptedData: `sample-${number}`, iv: 'sample-iv' } : null
}
