// The readings of the community's sensors, and the alarms for those outside their limits.
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { currentCommunity } from '@/records'
import { request } from '@/request'

export interface Reading {
  propertyName?: string
  propertyValue?: string | number
  propertyUnit?: string
  alarmMin?: string | number
  alarmMax?: string | number
}

export interface SensorAlarm extends Reading {
  id: string
  zonePoint: string
  level: number
  status: number
  createTime: string
  pic?: string
}

export interface Zone {
  zoneName: string
  zoneInfo: Reading[]
}

const levels = ['一般', '较重', '严重', '特别严重']
export const levelOf = ({ level }: SensorAlarm) => ({
  text: levels[level - 1] ?? $t('unknown', '未知'),
  colour: level > 2 ? 'var(--red-text)' : level === 2 ? 'var(--orange-text)' : undefined,
})

const statuses = () => [
  '待确认',
  $t(' confirmed', '已确认'),
  '已通报',
  '已处理',
  '已恢复',
  $t('finished', '已完成'),
  '忽略',
  '误报',
]
export const [confirmed, finished, ignored] = [2, 6, 7]
export const statusOf = ({ status }: SensorAlarm): Tag => ({
  text: statuses()[status - 1] ?? '初始化',
  colour: status === ignored ? 'grey' : status === finished ? 'green' : 'orange',
})

const text = (value?: string | number | null) => value ?? ''
export const valueOf = ({ propertyValue, propertyUnit }: Reading) =>
  `${text(propertyValue)} ${text(propertyUnit)}`.trim()
export const limitsOf = ({ alarmMin, alarmMax }: Reading) =>
  `${text(alarmMin) === '' ? $t('no_data', '暂无数据') : alarmMin}-${text(alarmMax) === '' ? $t('no_data', '暂无数据') : alarmMax}`

const read = <T>(operation: string, fields: Record<string, unknown>, isShowLoading = false) =>
  request<T>(
    `/alarmEvent/app/${operation}`,
    { communityId: currentCommunity()?.id, ...fields },
    { isShowLoading },
  )

const pageSize = 10

export async function fetchSensorAlarms(currPage: number) {
  const answer = await read<{ alarmList?: SensorAlarm[] } | undefined>('alarmEventList', {
    pageSize,
    currPage,
  })
  return { ...answer, data: { list: answer.data?.alarmList ?? [] } }
}

export async function fetchZones(currPage: number) {
  const answer = await read<Zone[] | undefined>('getAllAiData', { pageSize, currPage })
  return { ...answer, data: { list: answer.data ?? [] } }
}

export const fetchSensorAlarm = (id: string) => read<SensorAlarm>('getAlarmDetail', { id })

/** For this operation, the server sends its text for the user in `message`, not in `msg`. */
export async function setStatus({ id }: SensorAlarm, status: number) {
  const answer = await read('operate', { id, status }, true)
  return { ...answer, msg: answer.message || answer.msg }
}
