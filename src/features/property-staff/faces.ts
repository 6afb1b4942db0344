// Photos of faces for the doors: those of property staff, and those that staff add for a room.
import type { Face } from '@/features/households'
import { ask, load } from '@/request'
import type { Room } from './housing'

/** A community where the user is property staff. */
export interface StaffCommunity {
  communityId: string
  communityName: string
  cityName?: string
  deptName?: string
  /** Set if a photo of the user is registered. */
  faceImage?: string
  /** The maximum number of photos. */
  appUploadFaceImageNumber?: number
}
const post = { method: 'POST' }

export const fetchStaffCommunities = () => load<StaffCommunity[]>('/wyEmpProperty/app/getPropertyList')

export const fetchStaffFaces = ({ communityId }: StaffCommunity) =>
  load<Face[]>('/wyBioTemplate/app/getRegisteredFace', { communityId })
export const uploadStaffFace = ({ communityId }: StaffCommunity, base64Image: string) =>
  ask('/wyBioTemplate/app/uploadFaceImages', { communityId, base64Image }, post)
export const deleteStaffFace = ({ id }: Face) => ask('/wyBioTemplate/app/deleteFaceImage', { id })

/** The server registers the photo as the current user's own face. */
export const uploadRoomFace = ({ id: roomId, communityId }: Room, base64Image: string) =>
  ask('/persBioTemplate/app/uploadFaceImages', { communityId, base64Image, roomId }, post)
