// The installation of a device: registering it, binding its owner, and uploading photos.
import { request, type RequestOptions } from '@/request'
import { lock, unit, type DeviceRecord } from './device'

type Id = string | number

/** The server's codes for where a device is installed. */
export const [atCommunityGate, atBuildingGate, atRoomDoor] = ['0', '1', '2'] as const

interface Installation {
  doorType: string
  communityId: Id
  buildingId: Id
  roomId: Id
  accDoorNo: string
  devSn: string
  doorName: string
}
export const addDevice = (installation: Installation) => request('/devDevice/app/add', { ...installation })

/** Replaces a device by another one, which takes over its place and data. */
export const replaceDevice = (
  { devSn: oldDevSn }: DeviceRecord,
  newDevSn: string,
  options?: RequestOptions,
) => request('/devDevice/app/replaceDev', { oldDevSn, newDevSn }, options)

export const addBuilding = (communityId: Id, name: string) =>
  request('/sqBuilding/app/add', { communityId, name })
export const addRoom = (communityId: Id, buildingId: Id, name: string) =>
  request('/sqRoom/app/add', { communityId, buildingId, name })
/** Adds rooms to several floors at once. The server names them. */
export const addRooms = (
  buildId: Id,
  floors: { startFloor: string; floorNum: string; roomNumOfFloor: string },
) => request('/sqRoom/app/saveBatch', { ...floors, buildId })

/** Looks up the account with this phone number. */
export const findOwner = (phone: string) =>
  request<{ realName?: string } | undefined>('/appUser/app/verifyAppUserByPhone', { phone })

/** Makes the user with this phone number the owner of a lock's room, or of the rooms that a unit serves. */
export const bindRoomOwner = ({ roomId = '', roomIds = '' }: DeviceRecord, phone: string) =>
  request('/devDevice/app/saveBatchBindOwner', { roomId, roomIds, phone })

/** The photos that complete an installation, in order, each with the server's field and its label. */
export const photosFor = ({ category }: DeviceRecord): readonly (readonly [field: string, text: string])[] =>
  Number(category) === lock
    ? [
        ['lockFrontPanelImage', '锁前面板'],
        ['lockRearPanelImage', '锁后面板'],
        ['lockTongueImage', '锁舌'],
        ['lockGuideImage', '锁导向'],
        ['singleReceiptImage', '回执单'],
      ]
    : Number(category) === unit
      ? [
          ['lockFrontPanelImage', '门外景照'],
          ['lockRearPanelImage', '门内景照'],
          ['lockTongueImage', '施工线路照'],
          ['singleReceiptImage', '回执签字'],
        ]
      : []

export const completeInstallation = ({ devSn }: DeviceRecord, photos: Record<string, string>) =>
  request('/devDevice/app/uploadInstallationCompleteImages', { devSn, ...photos }, { method: 'POST' })
