// The property office's word to the residents.
import { currentCommunity, type Announcement } from '@/records'
import { ask } from '@/request'

export const fetchAnnouncements = (currPage: number) =>
  ask<{ list: Announcement[]; totalCount?: number }>(
    '/wyAppAnnmDetail/app/list',
    { communityId: currentCommunity()?.id, pageSize: 10, currPage },
    { isShowLoading: false },
  )

/** Text with markup as plain text. */
export const plainText = (html = '') => html.replaceAll(/<[^>]*>/g, '').replaceAll('&nbsp;', '')
