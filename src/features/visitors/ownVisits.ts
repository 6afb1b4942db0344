// A visitor's own appointments. They belong to the visitor's chat account, as visitors need no account in this app.
import { $showToast, openPage } from '@/navigation'
import { chatSignInCode, hasChatPlugin } from '@/platform/chatApp'
import { $showErrorLog } from '@/platform/log'
import { load, noAnswer, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { Visit } from './visits'
const forVisitors = () => ({ wxMiniAppId: uniEnvConfigParams.wxMiniAppId, isForceLogin: false })

/** Opens the list of appointments. Undefined without the chat app, as the list needs it. */
export const openOwnAppointments = hasChatPlugin()
  ? () => openPage('/pages/appointment-record/appointment-record')
  : undefined

async function fetchOpenId(): Promise<Answer<string>> {
  try {
    const jsCode = await chatSignInCode()
    return await load<string>('/appUser/app/getWxMiniOpenId', { jsCode, ...forVisitors() })
  } catch (error) {
    $showErrorLog('no sign-in code', String(error))
    const msg = '微信授权登录失败'
    $showToast(msg)
    return { code: noAnswer, msg, data: '' }
  }
}

interface Page {
  list: Visit[]
  totalCount?: number
}

/** Loads the list in parts. The chat app is asked only once who the visitor is; `hasOpenId`: it has answered. */
export function createOwnVisitsLoader() {
  let openId = ''
  return {
    hasOpenId: () => !!openId,
    async fetch(currPage: number): Promise<Answer<Page>> {
      if (!openId) {
        const answer = await fetchOpenId()
        if (answer.code !== 0) return { ...answer, data: { list: [] } }
        openId = answer.data
      }
      return load<Page>('/visEmpVisitor/h5/list', { currPage, pageSize: 10, openId, ...forVisitors() })
    },
  }
}

export const fetchOwnVisit = (id?: string) =>
  load<Visit>('/visEmpVisitor/h5/getById', { id, isForceLogin: false })
