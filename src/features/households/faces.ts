// The photos by which a community's doors recognise a face.
import { useHandedRecord } from '@/components'
import { request, load } from '@/request'
import { fetchDetails } from './members'
import { fetchOwnRoom } from './rooms'

export interface Face {
  id: string
  faceImage: string
}

/** The person whose face it is: a member, a resident, or the user in one of their rooms. */
export interface FaceOwner {
  communityId: string
  empId: string
  /** Name of the person or of the room. */
  name?: string
  identityType?: number
  /** If this is missing, the record is a room and `id` is the room's id. */
  roomId?: string
  id?: string
  /** URLs of the photos, separated by commas. */
  faceImage?: string
  /** The maximum number of photos per person in this community. */
  appUploadFaceImageNumber?: number
}

export const useHandedFaceOwner = (text?: string) =>
  useHandedRecord<FaceOwner>(text, (owner) =>
    owner.roomId ? fetchDetails(owner.id ?? '') : fetchOwnRoom(owner),
  )

export const fetchFaces = ({ communityId, empId }: FaceOwner) =>
  load<Face[]>('/persBioTemplate/app/getRegisteredFace', { communityId, empId })

export const deleteFace = ({ id }: Face) => request('/persBioTemplate/app/deleteFaceImage', { id })

/** In the answer, `isExamine` is 1 if staff must review the photo first. */
export const uploadFace = (
  { communityId, roomId, id, empId, identityType }: FaceOwner,
  base64Image: string,
) =>
  request<{ isExamine?: number } | null>(
    '/persBioTemplate/app/uploadHouseholdFaceImage',
    { communityId, base64Image, roomId: roomId ?? id, empId, identityType },
    { method: 'POST' },
  )
