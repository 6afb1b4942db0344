// Photos of faces for the doors: those of property staff, and those that staff add for a room.
import type { Face } from '@/features/households'
import { request, load } from '@/request'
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

export const fetchOwnStaffFaces = ({ communityId }: StaffCommunity) =>
  load<Face[]>('/wyBioTemplate/app/getRegisteredFace', { communityId })
export const uploadOwnStaffFace = ({ communityId }: StaffCommunity, base64Image: string) =>
  request('/wyBioTemplate/app/uploadFaceImages', { communityId, base64Image }, post)
export const deleteStaffFace = ({ id }: Face) => request('/wyBioTemplate/app/deleteFaceImage', { id })

/** The server registers the photo as the current user's own face. */
export const uploadOwnFaceForRoom = ({ id: roomId, communityId }: Room, base64Image: string) =>
  request('/persBioTemplate/app/uploadFaceImages', { communityId, base64Image, roomId }, post)
