// Requests that several people must approve, one step after the other.
import { findPerson } from '../households.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { createStore } from '../state.ts'
import { timeText } from '../time.ts'

interface Step {
  name: string
  /** 1: one person's approval is enough, 2: everybody must approve. */
  approvalMode: number
  people: { id: string; approved?: number; comment?: string; endTime?: string }[]
}

interface Process {
  id: string
  processDefinitionName: string
  startUserId: string
  status: 'ACTIVE' | 'COMPLETED' | 'TERMINATED'
  startTime: string
  formData: { name: string; value: string }[]
  steps: Step[]
  /** The ids of the people who get a copy. */
  copies: string[]
}

const kinds = [
  ['会议室长期使用申请', '使用场地', '多功能会议室'],
  ['合同审批', '合同名称', '2026年度保洁服务合同'],
  ['物品放行申请', '物品', '办公桌椅6套'],
  ['加班空调申请', '楼层', 'A座12层'],
] as const

const daysAgo = (days: number) =>
  `${timeText(new Date(Date.now() - days * 86_400_000)).slice(0, 10)} 08:00:00`

function sample(at: number): Process {
  const [processDefinitionName, name, value] = kinds[at % kinds.length]!
  const isOver = at % 3 === 2
  const decision = {
    approved: at % 2,
    comment: at % 2 ? '同意。' : '材料不全，请补充后再提交。',
    endTime: daysAgo(at),
  }
  return {
    id: `7f3c${String(9000 + at)}-21aa`,
    processDefinitionName,
    startUserId: at % 5 === 4 ? '1002' : at % 2 ? '1105' : '1103',
    status: isOver ? (at % 2 ? 'COMPLETED' : 'TERMINATED') : 'ACTIVE',
    startTime: daysAgo(at),
    formData: [
      { name, value },
      { name: '申请部门', value: '行政部' },
      {
        name: '说明',
        value: '每周二、四下午使用，共八周，用于新员工培训，参加人数约二十人，需要投影和话筒。',
      },
      { name: '联系电话', value: '13900000103' },
      ...(processDefinitionName === '合同审批'
        ? [{ name: '合同文件', value: 'https://hestrel.example/contract-2026.pdf' }]
        : []),
    ],
    steps: [
      {
        name: '部门负责人审批',
        approvalMode: 1,
        people: [{ id: '1105', approved: 1, comment: '同意', endTime: daysAgo(at) }],
      },
      {
        name: '物业经理审批',
        approvalMode: 2,
        people: [{ id: at % 3 ? '1002' : '1005', ...(isOver && decision) }],
      },
    ],
    copies: at % 4 === 3 ? ['1002', '1001'] : [],
  }
}

const store = createStore(() => ({ processes: Array.from({ length: 27 }, (_, at) => sample(at)) }))

const isTheirs = (person: Person, state: string) => (row: Process) =>
  row.steps.some(({ people }) =>
    people.some(({ id, approved }) => id === person.id && (approved === undefined) === (state === 'ACTIVE')),
  )
const canDecide = (person: Person, row: Process) => row.status === 'ACTIVE' && isTheirs(person, 'ACTIVE')(row)
const concerns = (person: Person, row: Process) =>
  row.startUserId === person.id ||
  row.copies.includes(person.id) ||
  row.steps.some(({ people }) => people.some(({ id }) => id === person.id))

function shown(row: Process, person: Person) {
  const { steps, startUserId, copies, ...process } = row
  const variables = (values: Record<string, unknown>) =>
    Object.entries(values)
      .filter(([, value]) => value !== undefined)
      .map(([name, value]) => ({ name, value }))
  return {
    ...process,
    startUserName: findPerson(startUserId)?.realName,
    startUserImage: findPerson(startUserId)?.appAvatar,
    isCanApproval: canDecide(person, row) ? 1 : 0,
    elements: [
      { type: 'StartEvent', name: '开始' },
      {
        type: 'ServiceTask',
        name: '抄送',
        activity: copies.map((id) => ({ assigneeName: findPerson(id)?.realName, variables: [] })),
      },
      ...steps.map(({ name, approvalMode, people }) => ({
        type: 'UserTask',
        name,
        sysProcessTask: { approvalMode },
        activity: people.map(({ id, approved, comment, endTime }) => ({
          assigneeName: findPerson(id)?.realName,
          assigneeImage: findPerson(id)?.appAvatar,
          endTime,
          variables: variables({ approved, comment }),
        })),
      })),
    ],
  }
}

export const approvalProcesses: Handlers = {
  '/sysProcess/app/listHistoricByUser'({ user, params }) {
    const { status, startTime, endTime, name = '', taskStatus = '', isStartUser, isCcUser } = params
    const rows = store.processes.filter(
      (row) =>
        (isCcUser === 'true'
          ? row.copies.includes(user.id)
          : isStartUser === 'true'
            ? row.startUserId === user.id && (row.status === 'ACTIVE') === (taskStatus === 'ACTIVE')
            : isTheirs(user, taskStatus)(row)) &&
        (!status || row.status === status) &&
        (!startTime || row.startTime >= startTime) &&
        (!endTime || row.startTime <= endTime) &&
        row.processDefinitionName.includes(name),
    )
    return paged(
      rows.map((row) => shown(row, user)),
      params,
    )
  },
  '/sysProcess/app/getHistoricProcessById'({ user, params }) {
    const found = store.processes.find((row) => row.id === params.processId && concerns(user, row))
    return found ? ok(shown(found, user)) : refuse('审批不存在')
  },
  '/sysProcess/app/completeByUser'({ user, params }) {
    const found = store.processes.find(({ id }) => id === params.processInstanceId)
    if (!found || !canDecide(user, found)) return refuse('该审批已处理')
    const step = found.steps.flatMap(({ people }) => people).find(({ id }) => id === user.id)!
    const approved = Number(params.approved)
    Object.assign(step, { approved, comment: params.comment || undefined, endTime: timeText(new Date()) })
    found.status = approved ? 'COMPLETED' : 'TERMINATED'
    return ok()
  },
}
