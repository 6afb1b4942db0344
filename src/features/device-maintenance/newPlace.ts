import { readRecord, useQuery } from '@/navigation'

/** Where a building or rooms are to be added. */
export interface NewPlace {
  communityId: string
  communityName?: string
  /** 1: a building. */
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
