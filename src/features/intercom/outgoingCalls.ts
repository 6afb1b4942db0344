// Calls that the user starts from a scanned code or a link.
import type { Building } from '@/common/places'
import { request, load } from '@/request'
import { passFrom } from './callPass'

/** The door station whose code was scanned. */
export interface Station {
  communityId: string
  /** Empty if the station serves the whole community. */
  buildingId?: string
  buildingName?: string
}

const read = <T>(path: string, data: Record<string, unknown>) =>
  load<T>(path, { ...data, isForceLogin: false }, { method: 'POST' })

export const fetchStation = (devSn: string) => read<Station>('/devDevice/h5/getDevDetailByDevSn', { devSn })

export const fetchRoomsToCall = (buildingId: string) =>
  read<Building[]>('/sqRoom/h5/getByBuildingId', { buildingId })

/** Calls a room from a station, and gets the pass with which the phone joins the call. */
export const callRoom = ({ devSn = '', roomId = '', jsCode = '' }) =>
  passFrom(
    request(
      '/accCallRecord/h5/scanCallRoom',
      { devSn, roomId, jsCode, isForceLogin: false },
      { isShowLoading: false },
    ),
  )

export const callDesk = (communityId: string) =>
  passFrom(request('/devDevice/app/enterTrtcRoomByCommunityId', { communityId }, { isShowLoading: false }))
