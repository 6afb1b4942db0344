// The phone numbers that a visitor has searched for, newest first.
import { readStored, store } from '@/platform/storage'
import { request } from '@/request'

export interface VisitedPerson {
  id: string
  name: string
  phone?: string
  /** 0 unknown, 1 resident, 2 staff, 3 visitor. */
  empType?: number
}

export const findByPhone = (phone: string, communityId?: string) =>
  request<VisitedPerson | undefined>('/visEmpVisitor/h5/getVisitedEmpByEmpPhone', {
    phone,
    communityId,
    isForceLogin: false,
  })

export function readSearchHistory() {
  const entries = readStored<(string | { phone?: string })[]>('visitedEmpHistory') ?? []
  if (entries.every((entry) => typeof entry === 'string')) return entries
  // Earlier versions stored whole records.
  const numbers = entries
    .flatMap((entry) => (typeof entry === 'string' ? entry : (entry?.phone ?? [])))
    .filter(Boolean)
  store('visitedEmpHistory', numbers)
  return numbers
}

export function addToSearchHistory(phone: string) {
  const numbers = [phone, ...readSearchHistory().filter((other) => other !== phone)].slice(0, 10)
  store('visitedEmpHistory', numbers)
  return numbers
}

export const maskPhone = (phone: string) =>
  phone.length === 11 ? `${phone.slice(0, 3)}*****${phone.slice(-3)}` : phone
