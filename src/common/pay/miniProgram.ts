// Purchases that are paid in the companion mini-program: its page receives the purchase and starts the payment at once.
// This app's page at the same path can do so, too. Only links and the simulated phone open it with a purchase.
import { $showToast, openPage, showModal, type PagePath } from '@/navigation'
import { waitForOtherAppTimeout } from '@/platform/apps'
import { openMiniProgram } from '@/platform/miniProgram'
import { simulatesPhone } from '@/platform/shell'
import { uniEnvConfigParams } from '@/settings'
import { noChatAppText } from './platforms'

/** Opens the mini-program's page at this path. It doesn't decode its query, so the purchase isn't URL-encoded. */
export async function payInMiniProgram(
  path: string,
  key: 'item' | 'payInfo',
  purchase: Record<string, unknown>,
  more: Record<string, string | number> = {},
): Promise<undefined> {
  if (simulatesPhone) {
    const shown = 'accessToken' in purchase ? { ...purchase, accessToken: '***' } : purchase
    const opens = await showModal({
      title: '在小程序中支付',
      content: `手机会在这里打开小程序，并交给它：\n${path}\n${JSON.stringify(shown)}`,
      confirmText: '打开',
    })
    if (opens) await openPage(`/${path.replace(/^\//, '')}` as PagePath, { [key]: purchase, ...more })
    return
  }
  // A "&" or "%" in other people's texts could otherwise start a query value of its own.
  const item = JSON.stringify(purchase).replaceAll('&', '\\u0026').replaceAll('%', '\\u0025')
  const query = Object.entries({ [key]: item, ...more }).map((pair) => pair.join('='))
  const opening = openMiniProgram(`${path}?${query.join('&')}`, uniEnvConfigParams.launchMiniProgramType)
  if ((await Promise.race([opening, waitForOtherAppTimeout()])) === false) $showToast(noChatAppText())
}
