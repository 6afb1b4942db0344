import { readRecord, useQuery } from '@/navigation'

/** The community or building to which the user adds a building or rooms. */
export interface ParentPlace {
  communityId: string
  communityName?: string
  /** 1: add a building. Otherwise, add rooms. */
  bindType: number
  buildingId: string
  buildingName?: string
}

export function useParentPlace() {
  const place = readRecord<ParentPlace>(useQuery().bindInfoObj) ?? ({} as ParentPlace)
  const addsBuilding = Number(place.bindType) === 1
  const path = [place.communityName, !addsBuilding && place.buildingName].filter(Boolean).join(' / ')
  return { place, addsBuilding, path }
}
