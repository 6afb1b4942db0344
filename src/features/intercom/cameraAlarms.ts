// Alarms from the community's cameras, and how staff handle them.
import type { Tag } from '@/components/RecordCard.vue'
import { currentCommunity } from '@/records'
import { request, load, type Answer } from '@/request'

export interface CameraAlarm {
  id: string
  /** A code of `states`. */
  handleStatus: number
  /** A code of `eventNames`. */
  eventType: number
  positionName?: string
  /** Name of the camera. */
  devName?: string
  situationDesc?: string
  eventTime?: string
  createTime?: string
  captureImage?: string
  captureVideo?: string
  /** This and the fields below are the report on how staff handled the alarm. */
  handleOpinions?: string
  handlePosition?: string
  handleImage?: string
  handleVideo?: string
}

export const [unhandled, inProgress, reported, reviewed] = [1, 2, 3, 4]

const states: Record<number, Tag> = {
  [unhandled]: { text: '未处理', colour: 'red' },
  [inProgress]: { text: '处理中', colour: 'orange' },
  [reported]: { text: '已处理', colour: 'green' },
  [reviewed]: { text: '已审核', colour: 'green' },
}
export const stateOf = ({ handleStatus }: CameraAlarm) => states[handleStatus]

/** Whether staff have reported on the alarm. */
export const hasReport = ({ handleStatus }: CameraAlarm) => [reported, reviewed].includes(handleStatus)

const eventNames: Record<number, string> = {
  131329: '视频丢失报警',
  131330: '视频遮挡报警',
  131331: '移动侦测报警',
  131585: '越界侦测',
  131586: '进入区域',
  131587: '离开区域',
  131588: '区域入侵',
  131590: '徘徊侦测',
  131591: '停车侦测',
  131592: '快速移动',
  131593: '人员聚集',
  131594: '物品遗留',
  131595: '物品拿取',
  131596: '剧烈运动',
  131597: '攀高',
  131598: '起身',
  131599: '人靠近ATM',
  131600: '操作超时',
  131601: '贴纸条',
  131602: '安装读卡器',
  131603: '离岗',
  131604: '尾随',
  131605: '倒地',
  131606: '声强突变',
  131607: '折线攀高',
  131608: '如厕超时',
  131609: '防风场滞留',
  131610: '特殊人员起身',
  131611: '折线警戒面',
  131612: '场景变更',
  131613: '虚焦',
  131664: '人数异常',
  131665: '间距异常',
  131666: '人员站立',
  131667: '静坐',
  192513: '烟雾检测',
  192514: '烟火检测',
  192515: '火点检测',
  192516: '船只检测',
  192517: '温度报警',
  192518: '温差报警',
  196355: '可视域事件',
  589825: '报警输入',
  589826: '报警输出',
  851969: 'GPS采集',
  930335: '高空抛物',
}
export const eventName = ({ eventType }: CameraAlarm) => eventNames[eventType]

/** The current community's alarms: the open ones, or all of them with `includeHandled`. */
export async function fetchAlarms(includeHandled = false): Promise<Answer<{ list: CameraAlarm[] }>> {
  const communityId = currentCommunity()?.id
  if (!communityId) return { code: 0, msg: '', data: { list: [] } }
  return load(
    '/camAlarmEventLog/app/list',
    { communityId, ...(includeHandled && { handleStatus: -1 }) },
    { method: 'POST' },
  )
}

export const noAlarmText = () => (currentCommunity()?.id ? undefined : '暂未绑定小区')

export const fetchAlarm = (id: string) =>
  load<CameraAlarm>('/camAlarmEventLog/app/getById', { id }, { method: 'POST' })

export const takeOn = ({ id }: CameraAlarm) =>
  request('/camAlarmEventLog/app/hande', { id, handleStatus: inProgress }, { method: 'POST' })
