// What the server does at an online device.
import { ask, type AskOptions } from '@/request'
import type { DeviceRecord } from './device'

const post = (operation: string, fields: Record<string, unknown>, options?: AskOptions) =>
  ask(`/devDevice/app/${operation}`, fields, { method: 'POST', ...options })

export const deleteDevice = ({ devSn }: DeviceRecord) => post('deleteByDevSn', { devSn })
export const setClock = ({ deviceId: id }: DeviceRecord) => post('synchronizationTime', { id })
export const restart = ({ deviceId: id }: DeviceRecord) => post('restartDev', { id })

interface DataChoice {
  /** The codes of the kinds of data. */
  datas: readonly string[]
  isClearData: boolean
  isClearNotDoCmd: boolean
}

/** Sends the device its data again. */
export const sendData = (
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

/** Another device takes the place and the data of this one. */
export const replaceDevice = ({ devSn: oldDevSn }: DeviceRecord, newDevSn: string) =>
  post('replaceDev', { oldDevSn, newDevSn })
