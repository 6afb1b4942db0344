// Identity verification, which binds an account to a real person.
import { decrypted } from '@/common/encryption'
import { $sdkUtil } from '@/common/sdkUtil'
import { $showToast } from '@/navigation'
import { request, listOf } from '@/request'

export const ethnicGroups = (
  '汉族 壮族 满族 回族 苗族 维吾尔族 土家族 彝族 蒙古族 藏族 布依族 侗族 瑶族 朝鲜族 白族 哈尼族 哈萨克族 黎族 傣族 ' +
  '畲族 傈僳族 仡佬族 东乡族 高山族 拉祜族 水族 佤族 纳西族 羌族 土族 仫佬族 锡伯族 柯尔克孜族 达斡尔族 景颇族 毛南族 ' +
  '撒拉族 布朗族 塔吉克族 阿昌族 普米族 鄂温克族 怒族 京族 基诺族 德昂族 保安族 俄罗斯族 裕固族 乌孜别克族 门巴族 ' +
  '鄂伦春族 独龙族 塔塔尔族 赫哲族 珞巴族'
).split(' ')

export interface IdentityFields {
  realName?: string
  idCard?: string
  /** 1 male, 2 female. */
  sex?: number | ''
  nation?: string
  /** Id of the reading, if a door device has read the identity card. */
  reqID?: string
  /** As Base64. */
  faceCaptureImage: string
  communityId?: string | number
}

export const updateInfoById = (fields: IdentityFields) =>
  request('/appUser/app/updateInfoById', { ...fields }, { method: 'POST' })

/** A room's door device that can read identity cards. */
export interface CardReader {
  name: string
  devSn?: string
  devMac: string
  appEkey: string
}

/** The readers nearby, or `undefined` if the scan has found no devices or the server refuses. */
export async function findNearbyCardReaders(): Promise<CardReader[] | undefined> {
  const devices = await $sdkUtil.bluetoothScanNearDevice(1500)
  if (!devices?.length) return
  const devSns = devices.map(({ devSn }) => devSn).join()
  const { code, data } = await listOf(request<CardReader[]>('/devDevice/app/getRoomInfo', { devSns }))
  if (code !== 0) return void $showToast('获取门锁绑定的房屋信息失败')
  return data.flatMap((row) => {
    try {
      return { ...row, devMac: decrypted(row.devMac), appEkey: decrypted(row.appEkey) }
    } catch {
      // Leave out this reader: the phone can't connect to it without these values.
      return []
    }
  })
}
