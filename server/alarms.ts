// Sample alarms from the communities' cameras and sensors.
import { createStore } from './state.ts'
import { timeText } from './time.ts'

const ago = (hours: number) => timeText(new Date(Date.now() - hours * 3_600_000))
const picture = (title: string) =>
  `/app/sample/capture.jpg?${new URLSearchParams({ title, line: '监控抓拍' })}`

export const cameras = ['小区东门', '1栋大堂', '地下车库入口', '儿童乐园', '西侧围墙'].map((devName, at) => ({
  id: String(7100 + at),
  devName,
  devSn: `190000000${at + 1}`,
  communityId: '201',
  status: at === 3 ? 0 : 1,
}))

export interface CameraAlarm {
  id: string
  communityId: string
  /** 1 new, 2 being handled, 3 reported, 4 reviewed. */
  handleStatus: number
  eventType: number
  positionName: string
  devName: string
  situationDesc: string
  eventTime: string
  createTime: string
  captureImage: string
  captureVideo: string
  handleOpinions?: string
  handlePosition?: string
  handleImage?: string
  handleVideo?: string
}

const cameraEvents = [
  [1, 930335, '高空抛物', 3, '7层以上有物品坠落'],
  [1, 131588, '区域入侵', 4, '夜间有人翻越围墙'],
  [2, 192514, '烟火检测', 2, '车库入口有明火'],
  [3, 131591, '停车侦测', 0, '消防通道停有车辆'],
  [4, 131605, '倒地', 1, ''],
] as const

const cameraAlarm = (
  [handleStatus, eventType, positionName, camera, situationDesc]: (typeof cameraEvents)[number],
  at: number,
): CameraAlarm => ({
  id: String(7201 + at),
  communityId: '201',
  handleStatus,
  eventType,
  positionName,
  devName: cameras[camera]!.devName,
  situationDesc,
  eventTime: ago(3 + at * 7),
  createTime: ago(3 + at * 7),
  captureImage: picture(positionName),
  captureVideo: '',
  ...(handleStatus > 2 && {
    handleOpinions: '已到现场处理，情况解除',
    handlePosition: '枫林小区东门',
    handleImage: picture('处理后'),
  }),
})

export interface SensorAlarm {
  id: string
  communityId: string
  zonePoint: string
  level: number
  status: number
  propertyName: string
  propertyValue: number
  propertyUnit: string
  alarmMin?: number
  alarmMax: number
  createTime: string
  pic?: string
}

const sensors = [
  { propertyName: '水浸高度', propertyUnit: 'cm', alarmMax: 5, propertyValue: 8 },
  { propertyName: '温度', propertyUnit: '℃', alarmMin: -5, alarmMax: 60, propertyValue: 71 },
  { propertyName: '一氧化碳', propertyUnit: 'ppm', alarmMax: 50, propertyValue: 64 },
]
const zones = ['地下车库', '1栋配电房', '2栋水泵房', '垃圾站']

const sensorAlarm = (_: unknown, at: number): SensorAlarm => ({
  ...sensors[at % 3]!,
  id: String(7301 + at),
  communityId: '201',
  zonePoint: `${zones[at % 4]} ${(at % 5) + 1}号点`,
  level: (at % 4) + 1,
  status: at < 3 ? 1 : (at % 8) + 1,
  createTime: ago(1 + at * 5),
  ...(at === 0 && { pic: picture('地下车库') }),
})

export const readings = zones.map((zoneName) => ({ zoneName, communityId: '201', zoneInfo: sensors }))

export const alarms = createStore(() => ({
  ofCameras: cameraEvents.map(cameraAlarm),
  ofSensors: Array.from({ length: 23 }, sensorAlarm),
}))
