// Points for opening doors.
import { ask } from '@/request'

export interface Claim {
  /** 1: credited now. Anything else: today's have been claimed before. */
  isGet: number
  integralNumber: number
}

export interface PointsRecord {
  integralDescription: string
  createTime: string
  integralNumber: number
}

export const claimPoints = () => ask<Claim>('/appIntegral/app/openReceiveIntegral')
export const fetchPoints = () => ask<PointsRecord[]>('/appIntegral/app/getList', {}, { isShowLoading: false })
