// A visitor's own appointments. They belong to the visitor's chat account, as visitors need no account in this app.
import { fetchOpenId } from '@/common/openId'
import { $showToast, openPage } from '@/navigation'
import { hasChatPlugin } from '@/platform/chatApp'
import { load, type Answer } from '@/request'
import type { Visit } from './visits'

/** Opens the list of appointments. Undefined without the chat app, as the list needs it. */
export const openOwnAppointments = hasChatPlugin()
  ? () => openPage('/pages/appointment-record/appointment-record')
  : undefined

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
        if (answer.code !== 0) {
          $showToast(answer.msg)
          return { ...answer, data: { list: [] } }
        }
        openId = answer.data
      }
      return load<Page>('/visEmpVisitor/h5/list', { currPage, pageSize: 10, openId, isForceLogin: false })
    },
  }
}

export const fetchOwnVisit = (id?: string) =>
  load<Visit>('/visEmpVisitor/h5/getById', { id, isForceLogin: false })
