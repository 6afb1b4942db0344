// The companion mini-program, which lives in the chat app.
import { uniEnvConfigParams } from '@/settings'
import { openOutside } from './apps'
import { inShell } from './shell'

/** Opens a page of it by its address. False where the phone has no chat app, and in a browser. */
export async function openMiniProgram(address: string) {
  if (!inShell) return false
  const [path = '', query = ''] = address.replace(/^\//, '').split('?')
  const fields = { appid: uniEnvConfigParams.wxMiniAppId, path, query, env_version: 'release' }
  return openOutside(`weixin://dl/business/?${new URLSearchParams(fields)}`)
}
