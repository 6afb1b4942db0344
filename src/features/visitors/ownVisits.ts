// A visitor's own appointments: they belong to who the visitor is in the chat app, not to an account.
import { $showToast, openPage } from '@/navigation'
import { chatSignInCode, hasChatApp } from '@/platform/chatApp'
import { $showErrorLog } from '@/platform/log'
import { ask, noAnswer, type Answer } from '@/request'
import { uniEnvConfigParams } from '@/settings'
import type { Visit } from './visits'

const quietly = { isShowLoading: false }
const forVisitors = () => ({ wxMiniAppId: uniEnvConfigParams.wxMiniAppId, isForceLogin: false })

/** Leads to the list; nothing where it could never load. */
export const openRecords = hasChatApp()
  ? () => openPage('/pages/appointment-record/appointment-record')
  : undefined

async function fetchOpenId(): Promise<Answer<string>> {
  try {
    const jsCode = await chatSignInCode()
    return await ask<string>('/appUser/app/getWxMiniOpenId', { jsCode, ...forVisitors() }, quietly)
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

/** The list, page by page. It asks once who the visitor is; `isKnown` tells whether the chat app has said so. */
export function ownVisits() {
  let openId = ''
  return {
    isKnown: () => !!openId,
    async fetch(currPage: number): Promise<Answer<Page>> {
      if (!openId) {
        const answer = await fetchOpenId()
        if (answer.code !== 0) return { ...answer, data: { list: [] } }
        openId = answer.data
      }
      return ask<Page>(
        '/visEmpVisitor/h5/list',
        { currPage, pageSize: 10, openId, ...forVisitors() },
        quietly,
      )
    },
  }
}

export const fetchOwnVisit = (id?: string) =>
  ask<Visit>('/visEmpVisitor/h5/getById', { id, isForceLogin: false }, quietly)
