import type { Position } from '@capacitor/geolocation'
import { $showErrorLog } from './log'
import { inShell } from './shell'

/** Maps and the server use the coordinates of Chinese maps ("gcj02"). */
export interface Place {
  latitude: number
  longitude: number
}

/**
 * The phone's position. Undefined if the user refuses or the phone doesn't know it. Pass "wgs84" only where the server
 * expects the coordinates of GPS.
 */
export async function currentPlace(coordinates: 'gcj02' | 'wgs84' = 'gcj02'): Promise<Place | undefined> {
  const { Geolocation } = await import('@capacitor/geolocation')
  let position: Position
  try {
    position = await Geolocation.getCurrentPosition({
      enableHighAccuracy: true,
      timeout: 10000,
      maximumAge: 60000,
    })
  } catch (error) {
    $showErrorLog('no position', (error as Error).message)
    return
  }
  const { latitude, longitude } = position.coords
  if (coordinates === 'wgs84') return { latitude, longitude }
  const { default: gcoord } = await import('gcoord')
  const [east, north] = gcoord.transform([longitude, latitude], gcoord.WGS84, gcoord.GCJ02)
  return { latitude: north, longitude: east }
}

/** Whether the user lets the app know their position. */
export async function isLocationAllowed(): Promise<boolean> {
  const { Geolocation } = await import('@capacitor/geolocation')
  return Geolocation.checkPermissions().then(
    ({ location, coarseLocation }) => [location, coarseLocation].includes('granted'),
    () => false,
  )
}

/** Whether the phone's location service is on. Browsers don't report this and count as on. */
export async function isLocationOn(): Promise<boolean> {
  if (!inShell) return true
  const { Geolocation } = await import('@capacitor/geolocation')
  return Geolocation.checkPermissions().then(
    () => true,
    () => false,
  )
}
