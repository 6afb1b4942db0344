import { readRecord, useQuery } from '@/navigation'

/** The community or building to which the user adds a building or rooms. */
export interface NewPlace {
  communityId: string
  communityName?: string
  /** 1: add a building. Otherwise, add rooms. */
  bindType: number
  buildingId: string
  buildingName?: string
}

export function useNewPlace() {
  const place = readRecord<NewPlace>(useQuery().bindInfoObj) ?? ({} as NewPlace)
  const isBuilding = Number(place.bindType) === 1
  const path = [place.communityName, !isBuilding && place.buildingName].filter(Boolean).join(' / ')
  return { place, isBuilding, path }
}
