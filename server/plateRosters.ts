// Cars with special rules in the sample car park, such as blacklisted ones.
import { createStore } from './state.ts'
import { timeText } from './time.ts'

export interface RosterEntry {
  id: string
  communityId: string
  carNo: string
  carNoType: number | ''
  rosterType: number | ''
  isEnable: number
  startTime: string
  endTime: string
  createTime: string
  remark: string
}

export const carNoTypes = ['未知', '小车', '大车', '特种车', '黑牌车', '新能源', '大型新能源']
export const rosterTypes: Record<number, string> = {
  1: '黑名单',
  2: '白名单',
  6: '访客车',
  7: '业主车',
  9: '业务车A',
  10: '业务车B',
  11: '预约车',
  12: '租户车',
  14: '员工车',
  16: '贵宾车',
}

const entry: RosterEntry = {
  id: '5601',
  communityId: '201',
  carNo: '粤C00013',
  carNoType: 1,
  rosterType: 1,
  isEnable: 1,
  startTime: '2026-01-01 00:00:00',
  endTime: '2099-12-31 23:59:59',
  createTime: '2026-01-01 09:30:00',
  remark: '多次占用消防通道',
}

export const plateRosters = createStore(() => ({
  entries: [
    entry,
    { ...entry, id: '5602', carNo: '粤B12345,粤BD66666', rosterType: 7, remark: '1栋1801' },
    {
      ...entry,
      id: '5603',
      carNo: '粤A60120',
      carNoType: 3,
      rosterType: 2,
      isEnable: 0,
      endTime: '',
      remark: '',
    },
    ...Array.from({ length: 21 }, (_, at) => ({
      ...entry,
      id: String(5604 + at),
      carNo: `粤B${72010 + at * 31}`,
      carNoType: at % 6 ? 1 : 5,
      rosterType: [14, 12, 6][at % 3]!,
      remark: '',
    })),
  ] as RosterEntry[],
  nextId: 5701,
}))

export const shownEntry = (row: RosterEntry) => ({
  ...row,
  carNoTypeName: row.carNoType === '' ? '' : carNoTypes[row.carNoType],
  rosterTypeName: row.rosterType === '' ? '' : rosterTypes[row.rosterType],
})

export function saveEntry(fields: Record<string, string>) {
  const { id, accessCommunityId = '', carNo = '', startTime = '', endTime = '', remark = '' } = fields
  const existing = plateRosters.entries.find((one) => one.id === id)
  const number = (text = ''): number | '' => (text === '' ? '' : Number(text))
  const values = {
    carNo,
    startTime,
    endTime,
    remark,
    carNoType: number(fields.carNoType),
    rosterType: number(fields.rosterType),
    isEnable: fields.isEnable === 'true' ? 1 : 0,
  }
  if (existing) Object.assign(existing, values)
  else
    plateRosters.entries.unshift({
      ...values,
      id: String(plateRosters.nextId++),
      communityId: accessCommunityId,
      createTime: timeText(new Date()),
    })
}
