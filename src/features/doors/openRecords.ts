import { $eventsList } from '@/common/codeTables'
import { $t } from '@/locale'
import { load } from '@/request'

export interface OpenRecord {
  positionFullName: string
  /** Address of the photo that the device took, if any. */
  captureImage?: string
  empName: string
  eventTime: string
  eventType: number
}

/** The user's openings in one community, or in all of them if `communityId` is empty. */
export const fetchOwnOpenRecords = (communityId: string, currPage: number) =>
  load<{ list: OpenRecord[] }>(
    '/accEventlog/app/getOpenDoorLog',
    { currPage, communityId },
    { timeout: 60000 },
  )

export const eventName = (eventType: number) => $t(`events${eventType}`, $eventsList()[eventType] ?? '')
