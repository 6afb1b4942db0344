// Points that users get for opening doors.
import { request, load } from '@/request'

export interface ClaimResult {
  /** 1: the points have just been credited. Otherwise, the user had already claimed them today. */
  isGet: number
  integralNumber: number
}

export interface PointsRecord {
  integralDescription: string
  createTime: string
  integralNumber: number
}

export const claimPoints = () => request<ClaimResult>('/appIntegral/app/openReceiveIntegral')
export const fetchPoints = () => load<PointsRecord[]>('/appIntegral/app/getList')
