// The door locks that an installer has to repair, and those that they have applied to replace.
import { $t } from '@/locale'
import type { Tag } from '@/components/RecordCard.vue'
import { $getUserInfo } from '@/records'
import { request, load } from '@/request'

export interface LockRepair {
  id: string | number
  orderId: string
  status: number
  cityName?: string
  policeStationName?: string
  communityName?: string
  buildingName?: string
  roomName?: string
  createTime: string
}

export const pending = 0

const states = (): Record<number, Tag> => ({
  0: { text: $t('wait', '待处理'), colour: 'orange' },
  1: { text: $t('handling', '处理中'), colour: 'green' },
  2: { text: $t('wait_comment', '已完成待评价'), colour: 'green' },
  3: { text: $t('finished', '已完成') },
  4: { text: $t('revoked', '已撤销') },
})
export const stateOf = ({ status }: LockRepair) => states()[status]

export const addressOf = (repair: LockRepair) =>
  [
    repair.cityName,
    repair.policeStationName,
    repair.communityName,
    repair.buildingName,
    repair.roomName,
  ].join('')
export const fetchAssignedRepairs = () =>
  load<LockRepair[]>('/sysDoorLockRepair/app/getListByInstallEmp', {}, { method: 'POST' })
export const revokeRepair = ({ id }: LockRepair) => request('/sysDoorLockRepair/app/updateById', { id })

export interface LockReplacement {
  roomFullName?: string
  /** 0: rejected, 1: approved. */
  isAudit?: number
  devSn?: string
  newDevSn?: string
  createTime?: string
  /** The steps that remain after the approval. 1: done. */
  isTest?: number
  isImportCardSuccess?: number
  isComplete?: number
}

export const approved = 1

const reviews: Record<number, Tag> = {
  0: { text: '审核驳回', colour: 'red' },
  [approved]: { text: '审核通过', colour: 'green' },
}
export const reviewOf = ({ isAudit = -1 }: LockReplacement) => reviews[isAudit]

/** The next step of an approved replacement. Undefined once the new lock is ready. */
export const nextStep = ({ isTest, isImportCardSuccess, isComplete }: LockReplacement) =>
  !isTest ? '待测试' : !isImportCardSuccess ? '待导入卡' : !isComplete ? '待完成安装' : undefined

export const fetchOwnReplacements = () =>
  load<{ list: LockReplacement[] }>('/sysDoorLockReplace/app/list', { applicantId: $getUserInfo()?.id })
