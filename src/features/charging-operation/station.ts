// What drivers are told of a site's station.
import type { ChosenPicture } from '@/common/images'
import { readPicture } from '@/platform/pictures'
import { markUser, type Community } from '@/records'
import { isLost, noAnswer } from '@/request'
import type { OpenDays } from './hours'
import { askAtSite, post, quietly } from './site'

export interface Station {
  id: string
  name?: string
  phone?: string
  remark?: string
  /** What parking costs there. */
  parkCalcInfo?: string
  /** Addresses, joined by ",". */
  sceneImgs?: string
  tradeTimeDto?: OpenDays[] | null
}

export const fetchStation = (site?: Community) =>
  askAtSite<Station | undefined>('/chgInfo/app/getOne', {}, { ...post, ...quietly }, site)

/** Its pictures; one that has just been picked carries its content, one that the server has doesn't. */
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
  /** Addresses of pictures to delete. */
  removed: string[]
}

export const saveStation = ({ tradeTime, removed, ...change }: StationChange) =>
  askAtSite(
    '/chgInfo/app/updateById',
    { ...change, tradeTime: JSON.stringify(tradeTime), removeImageUrls: removed.join() },
    post,
  )

const pause = 500
const uploadTime = 120_000

/**
 * Sends pictures one after the other: the server takes one at a time. Gives those that haven't arrived, and what to
 * tell of them, by their number. Nothing once the user has signed out: the next one sends none of them.
 */
export async function uploadPictures(id: string, pictures: readonly ChosenPicture[], site?: Community) {
  const isSameUser = markUser()
  async function countStored() {
    const { data } = await fetchStation(site)
    return data ? picturesOf(data).length : NaN
  }
  let stored = await countStored()
  const failed: ChosenPicture[] = []
  const reasons: string[] = []
  for (const [at, picture] of pictures.entries()) {
    await new Promise((go) => setTimeout(go, pause))
    if (!isSameUser()) break
    const { code, msg } = await askAtSite(
      '/chgInfo/app/updateById',
      { id },
      {
        files: [
          { name: 'sceneImg[0]', file: await readPicture(picture.imagePath), fileName: `${at + 1}.jpg` },
        ],
        hasCallback: true,
        timeout: uploadTime,
      },
      site,
    )
    // One without an answer may have arrived all the same.
    if (code === 0 || (isLost(code) && (await countStored()) > stored)) {
      stored++
      continue
    }
    failed.push(picture)
    reasons.push(`第${at + 1}张图:${code === noAnswer ? '上传图片失败' : msg || '操作失败'}`)
  }
  return isSameUser() ? { failed, reasons: reasons.join() } : undefined
}
