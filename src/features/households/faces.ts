// The photos by which a community's doors know a face.
import { useHandedRecord } from '@/components'
import { ask } from '@/request'
import { fetchDetails } from './members'
import { fetchOwnRoom } from './rooms'

export interface Face {
  id: string
  faceImage: string
}

/** Whose face it is: a member, a resident or the user in one of their rooms. */
export interface FaceOwner {
  communityId: string
  empId: string
  /** Of the person, or of the room. */
  name?: string
  identityType?: number
  /** Where it is missing, the record is that of the room itself. */
  roomId?: string
  id?: string
  /** Addresses joined by ",". */
  faceImage?: string
  /** How many photos the community keeps of a face. */
  appUploadFaceImageNumber?: number
}

export const useHandedOwner = (text?: string) =>
  useHandedRecord<FaceOwner>(text, (named) =>
    named.roomId ? fetchDetails(named.id ?? '') : fetchOwnRoom(named),
  )

export const fetchFaces = ({ communityId, empId }: FaceOwner) =>
  ask<Face[]>('/persBioTemplate/app/getRegisteredFace', { communityId, empId }, { isShowLoading: false })

export const deleteFace = ({ id }: Face) => ask('/persBioTemplate/app/deleteFaceImage', { id })

/** `isExamine` 1: somebody looks at the photo first. */
export const uploadFace = (
  { communityId, roomId, id, empId, identityType }: FaceOwner,
  base64Image: string,
) =>
  ask<{ isExamine?: number } | null>(
    '/persBioTemplate/app/uploadHouseholdFaceImage',
    { communityId, base64Image, roomId: roomId ?? id, empId, identityType },
    { method: 'POST' },
  )
