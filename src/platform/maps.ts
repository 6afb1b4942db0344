// The phone's map app, which shows a place and the way there.
import { openOutside } from './apps'
import type { Place } from './location'
import { inShell, phoneSystem } from './shell'

export interface NamedPlace extends Place {
  name: string
  address?: string
}

/**
 * Opens the map at a place, given in the coordinates of Chinese maps (GCJ-02). Returns false if there is no map app or
 * no place. A browser only shows the address and the coordinates.
 */
export async function openMap(place: NamedPlace): Promise<boolean> {
  const { latitude, longitude, name } = place
  if (!latitude || !longitude) return false
  if (!inShell) return showPlace(place)
  const at = `${latitude},${longitude}`
  const label = encodeURIComponent(name)
  return openOutside(phoneSystem === 'ios' ? `maps://?ll=${at}&q=${label}` : `geo:${at}?q=${at}(${label})`)
}

async function showPlace({ latitude, longitude, name, address }: NamedPlace) {
  const { showSimulatedSheet } = await import('./simulatedSheet')
  void showSimulatedSheet(name, `${address ?? ''}\n${latitude}, ${longitude}`, { close: 'OK' })
  return true
}
