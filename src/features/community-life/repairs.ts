// Repairs that residents request from the property office.
import type { ChosenPicture } from '@/common/images'
import type { Room } from '@/common/places'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { request, load } from '@/request'

export interface Repair {
  id: string
  orderId: string
  roomFullName: string
  repairType: number | string
  repairTypeName?: string
  content: string
  repairImage?: string
  contactsNumber: string
  reserveStartTime: string
  acceptStatus: number | string
  score?: number | string
  evaluation?: string
  createTime: string
}

/** The server's code for a type is its index in this list. */
export const repairTypes = () =>
  [
    $t('repair.water-electricity-and-gas', '水电煤气'),
    $t('home_appliances_and_furniture', '家电家具'),
    $t('communal_facilities', '公共设施'),
    $t('property_equipment', '物业设备'),
    $t('doors_and_windows', '门窗'),
    $t('access_control', '门禁'),
    $t('elevator', '电梯'),
    $t('use_status_4', '其他'),
  ].map((value, code) => ({ key: String(code), value }))

export const titleOf = ({ orderId }: Repair) => `${$t('order_id', '报修单号')} ${orderId ?? ''}`

export const typeOf = ({ repairType }: Repair) =>
  repairTypes().find(({ key }) => key === String(repairType))?.value

export const [waiting, , unrated, finished, revoked] = ['0', '1', '2', '3', '4']

export function stateOf({ acceptStatus }: Repair): Tag {
  const texts = [
    $t('wait', '待处理'),
    $t('handling', '处理中'),
    $t('wait_comment', '已完成待评价'),
    $t('finished', '已完成'),
    $t('revoked', '已撤销'),
  ]
  const colours = ['orange', 'orange', 'green', 'green', 'grey'] as const
  return { text: texts[Number(acceptStatus)], colour: colours[Number(acceptStatus)] }
}

export const fetchRepairs = () =>
  load<Repair[]>('/wyRepairs/app/getList', { communityId: currentCommunity()?.id })

export const fetchRepair = (id?: string) => load<Repair>('/wyRepairs/app/getById', { id })

/** All repairs of the community, for its property staff. */
export const fetchAllRepairs = (communityId?: string) =>
  load<Repair[]>('/wyRepairs/app/listByManage', { communityId: currentCommunity()?.id ?? communityId })

/** The rooms for which the user can request repairs. */
export const fetchRepairRooms = (communityId: string) =>
  load<{ list: Room[] }>('/persEmpHousehold/app/getTenementRoomList', { communityId })

export interface RepairRequest {
  contactsNumber: string
  repairType: string
  roomId: string
  content: string
  /** "YYYY-MM-DD HH:mm" */
  reserveTime: string
  photos: ChosenPicture[]
}

export const sendRepair = ({ photos, reserveTime, ...fields }: RepairRequest) =>
  request(
    '/wyRepairs/app/addRepairs',
    {
      ...fields,
      communityId: currentCommunity()?.id,
      contacts: '',
      base64Image: photos[0]?.imageBase64 ?? '',
      reserveStartTime: `${reserveTime}:00`,
    },
    { method: 'POST' },
  )

export const withdrawRepair = ({ id }: Repair) => request('/wyRepairs/app/backOutById', { id })
export const deleteRepair = ({ id }: Repair) => request('/wyRepairs/app/deleteById', { ids: id })
export const rateRepair = (id: string, score: number, evaluation: string) =>
  request('/wyRepairs/app/grade', { id, score, evaluation })

/** The server's codes for who has written a reply. */
export const residentSide = 1
export const propertySide = 2

export interface RepairReply {
  type: number
  content: string
  createTime: string
  appAvatar?: string
}

export async function fetchReplies(wyRepairsId: string) {
  const path = '/wyRepairsReply/app/getListByPage'
  const { data, ...answer } = await load<{ list?: RepairReply[] | null } | null>(path, { wyRepairsId })
  return { ...answer, data: data?.list ?? [] }
}

export const sendReply = (wyRepairsId: string, content: string, side: number) =>
  request('/wyRepairsReply/app/add', {
    content,
    wyRepairsId,
    type: side === propertySide ? propertySide : residentSide,
    communityId: currentCommunity()?.id ?? '',
  })
