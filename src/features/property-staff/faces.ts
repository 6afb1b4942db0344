// Photos of faces for the doors: those of property staff, and those that staff add for a room.
import type { Face } from '@/features/households'
import { ask } from '@/request'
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

const quietly = { isShowLoading: false }
const post = { method: 'POST' }

export const fetchStaffCommunities = () =>
  ask<StaffCommunity[]>('/wyEmpProperty/app/getPropertyList', {}, quietly)

export const fetchStaffFaces = ({ communityId }: StaffCommunity) =>
  ask<Face[]>('/wyBioTemplate/app/getRegisteredFace', { communityId }, quietly)
export const uploadStaffFace = ({ communityId }: StaffCommunity, base64Image: string) =>
  ask('/wyBioTemplate/app/uploadFaceImages', { communityId, base64Image }, post)
export const deleteStaffFace = ({ id }: Face) => ask('/wyBioTemplate/app/deleteFaceImage', { id })

/** The server registers the photo as the current user's own face. */
export const uploadRoomFace = ({ id: roomId, communityId }: Room, base64Image: string) =>
  ask('/persBioTemplate/app/uploadFaceImages', { communityId, base64Image, roomId }, post)
