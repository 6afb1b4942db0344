// Requests that several people must approve, one after the other.
import { $getApprovalProcessType } from '@/common/codeTables'
import type { Rows } from '@/components'
import type { Tag } from '@/components/RecordCard.vue'
import { $t } from '@/locale'
import { request, load } from '@/request'

interface Value {
  name: string
  value?: string | number | null
}

export interface Activity {
  assigneeName?: string
  assigneeImage?: string
  endTime?: string
  variables?: Value[] | null
}

export interface Step {
  type: string
  name: string
  sysProcessTask?: { approvalMode?: number | string }
  activity?: Activity[]
}

export interface Process {
  id: string
  processDefinitionName?: string
  startUserName?: string
  startUserImage?: string
  status: string
  startTime?: string
  formData?: Value[]
  elements?: Step[] | null
  /** 1: the user can decide now. */
  isCanApproval?: number
}

export const active = 'ACTIVE'
export const completed = 'COMPLETED'

export const stateOf = ({ status }: Process): Tag => ({
  text: $getApprovalProcessType()[status] ?? $t('unknown', '未知'),
  colour: status === active ? 'orange' : 'green',
})

/** The requests on which the user decides, those that they have submitted, or those of which they get a copy. */
export type View = 'decided' | 'started' | 'copied'

export interface ProcessFilter {
  view: View
  /** Whether the user still has to decide (`active`) or has decided (`completed`). */
  taskStatus: string
  status: string
  /** The first and the last day, "YYYY-MM-DD". Empty: any day. */
  dateRange: string[]
  name: string
}

export const fetchProcesses = (
  { view, taskStatus, status, dateRange: [firstDay, lastDay], name }: ProcessFilter,
  currPage: number,
) =>
  load<Rows<Process>>('/sysProcess/app/listHistoricByUser', {
    currPage,
    pageSize: 10,
    status,
    startTime: firstDay ? `${firstDay} 00:00:00` : '',
    endTime: lastDay ? `${lastDay} 23:59:59` : '',
    name,
    taskStatus: view === 'copied' ? undefined : taskStatus,
    isStartUser: view === 'started' || undefined,
    isCcUser: view === 'copied' || undefined,
  })

export const fetchProcess = (processId?: string) =>
  load<Process>('/sysProcess/app/getHistoricProcessById', { processId })

export const decide = ({ id }: Process, approved: 0 | 1, comment: string) =>
  request('/sysProcess/app/completeByUser', { processInstanceId: id, approved, comment })

/** The steps for people come first, then those for the server. */
export const stepsOf = ({ elements }: Process) =>
  ['UserTask', 'ServiceTask'].flatMap((type) => (elements ?? []).filter((step) => step.type === type))

export const valuesOf = ({ variables }: Activity, name: string) =>
  (variables ?? []).flatMap((one) => (one.name === name ? (one.value ?? []) : []))
