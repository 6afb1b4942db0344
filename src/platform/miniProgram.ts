// The companion mini-program: a project of its own, which runs in the chat app and has pages at the same paths.
import { uniEnvConfigParams } from '@/settings'
import { openOutside } from './apps'
import { chatApp } from './chatApp'
import { inShell } from './shell'

/** The mini-program's versions, by the codes of the setting `launchMiniProgramType`. */
const releases = ['release', 'develop', 'trial']

/** Opens a page of the mini-program. Returns false where there is no chat app, and in a browser. */
export async function openMiniProgram(pageAddress: string, type = 0) {
  if (!inShell) return false
  const { wxMiniOriginalId: id, wxMiniAppId: appid } = uniEnvConfigParams
  const app = id && (await chatApp())
  if (app) {
    return app.openMiniProgram({ id, path: pageAddress, type }).then(
      () => true,
      () => false,
    )
  }
  const [, path = '', query = ''] = /^\/?([^?]*)\??(.*)$/s.exec(pageAddress)!
  const fields = Object.entries({ appid, path, query, env_version: releases[type] ?? 'release' })
  return openOutside(
    `weixin://dl/business/?${fields.map(([name, text]) => `${name}=${encodeURIComponent(text)}`).join('&')}`,
  )
}
