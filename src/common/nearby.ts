// Places near the user: their distance, and the way there.
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { openMap } from '@/platform/maps'

type NearbyPlace = Partial<Record<'lat' | 'longt', string | number>> & { name: string; address?: string }

/** `distance` is in km. */
export const roundedDistance = ({ distance }: { distance?: string | number }) =>
  (Number(distance) || 0).toFixed(2)

/** Shows the place in the phone's map app. */
export async function showInMapApp({ lat, longt, name, address }: NearbyPlace) {
  const opened = await openMap({ latitude: Number(lat), longitude: Number(longt), name, address })
  if (!opened) $showToast($t('no_support', '暂不支持该功能'))
}
