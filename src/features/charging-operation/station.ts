// What drivers see of a site's station: its texts, opening hours and pictures.
import { loadAtSite, requestAtSite } from '@/common/chargingSite'
import type { ChosenPicture } from '@/common/images'
import { sendEach } from '@/common/sendEach'
import { readPicture } from '@/platform/pictures'
import { wait } from '@/platform/wait'
import type { Community } from '@/records'
import { noAnswer } from '@/request'
import type { OpenDays } from './hours'

export interface Station {
  id: string
  name?: string
  phone?: string
  remark?: string
  /** The parking fees, as text. */
  parkCalcInfo?: string
  /** URLs of pictures, separated by commas. */
  sceneImgs?: string
  tradeTimeDto?: OpenDays[] | null
}

export const fetchStation = (site?: Community) =>
  loadAtSite<Station | undefined>('/chgInfo/app/getOne', {}, { method: 'POST' }, site)

/** The pictures that the server has. Only pictures that the user has just picked have an `imageBase64`. */
export const picturesOf = ({ sceneImgs }: Station): ChosenPicture[] =>
  (sceneImgs ?? '')
    .split(',')
    .filter((address) => address && !address.includes('null'))
    .map((imagePath) => ({ imagePath, imageBase64: '' }))

export interface StationChange {
  id: string
  name: string
  phone: string
  remark: string
  parkCalcInfo: string
  tradeTime: OpenDays[]
  /** URLs of the pictures to delete. */
  removedPictureUrls: string[]
}

export const saveStation = ({ tradeTime, removedPictureUrls, ...change }: StationChange) =>
  requestAtSite(
    '/chgInfo/app/updateById',
    { ...change, tradeTime: JSON.stringify(tradeTime), removeImageUrls: removedPictureUrls.join() },
    { method: 'POST' },
  )

const pause = 500
const uploadTime = 120_000

/**
 * Uploads the pictures one by one. Returns those that failed, with the reasons by number, or `undefined` if the user
 * has signed out in the meantime.
 */
export async function uploadPictures(id: string, pictures: readonly ChosenPicture[], site?: Community) {
  await wait(pause)
  const send = async ({ imagePath }: ChosenPicture, position: number) => {
    const file = { name: 'sceneImg[0]', file: await readPicture(imagePath), fileName: `${position}.jpg` }
    const options = { files: [file], hasCallback: true, timeout: uploadTime }
    return requestAtSite('/chgInfo/app/updateById', { id }, options, site)
  }
  const failures = await sendEach(pictures, send, pause)
  const reasons = failures?.map(
    ({ position, code, msg }) =>
      `第${position}张图:${code === noAnswer ? '上传图片失败' : msg || '操作失败'}`,
  )
  return failures && { failed: failures.map(({ item }) => item), failureReasons: reasons!.join() }
}
