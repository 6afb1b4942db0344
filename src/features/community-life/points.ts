// Points that users get for opening doors.
import { ask, load } from '@/request'

export interface Claim {
  /** 1: the points have just been credited. Otherwise, the user had already claimed them today. */
  isGet: number
  integralNumber: number
}

export interface PointsRecord {
  integralDescription: string
  createTime: string
  integralNumber: number
}

export const claimPoints = () => ask<Claim>('/appIntegral/app/openReceiveIntegral')
export const fetchPoints = () => load<PointsRecord[]>('/appIntegral/app/getList')
