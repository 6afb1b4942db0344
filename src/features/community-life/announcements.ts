// Announcements of the property office to the residents.
import { currentCommunity, type Announcement } from '@/records'
import { load } from '@/request'

export const fetchAnnouncements = (currPage: number) =>
  load<{ list: Announcement[]; totalCount?: number }>('/wyAppAnnmDetail/app/list', {
    communityId: currentCommunity()?.id,
    pageSize: 10,
    currPage,
  })

export async function fetchAnnouncement({ id, communityId }: Partial<Announcement>) {
  const fields = { communityId, pageSize: 1000, currPage: 1 }
  const { data, ...answer } = await load<{ list?: Announcement[] | null }>(
    '/wyAppAnnmDetail/app/list',
    fields,
  )
  return { ...answer, data: data?.list?.find((one) => String(one.id) === String(id)) }
}
