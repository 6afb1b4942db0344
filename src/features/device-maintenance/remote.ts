// Operations that the server runs on an online device.
import { request, type RequestOptions } from '@/request'
import type { DeviceRecord } from './device'

const post = (operation: string, fields: Record<string, unknown>, options?: RequestOptions) =>
  request(`/devDevice/app/${operation}`, fields, { method: 'POST', ...options })

export const deleteDevice = ({ devSn }: DeviceRecord) => post('deleteByDevSn', { devSn })
export const setClock = ({ deviceId: id }: DeviceRecord) => post('synchronizationTime', { id })
export const restart = ({ deviceId: id }: DeviceRecord) => post('restartDev', { id })

interface DataChoice {
  /** The server's codes for the types of data. */
  datas: readonly string[]
  isClearData: boolean
  isClearNotDoCmd: boolean
}

/** Makes the server send the device its data again. */
export const resendData = (
  { deviceId: id }: DeviceRecord,
  { datas, isClearData, isClearNotDoCmd }: DataChoice,
) =>
  post(
    'synchronizationData',
    {
      id,
      datas,
      isClearData: Number(isClearData),
      isClearNotDoCmd: Number(isClearNotDoCmd),
    },
    { isShowLoading: false },
  )
