import { reactive } from 'vue'
import { $onfire } from '@/common/onfire'
import { $t } from '@/locale'
import { openPage } from '@/navigation'

/** The city filter for a list of stations. `openAreaSelect` opens the page where the user selects the city. */
export function useCity() {
  const city = reactive({ cityCode: '', cityName: $t('all', '全部') })
  $onfire.on('EventAreaChange', ({ cityCode, cityName }) => {
    if (cityCode && cityName) Object.assign(city, { cityCode, cityName })
  })
  const openAreaSelect = () =>
    openPage('/sub-package/pages/area-select/area-select', { isShowAll: true, type: 2 })
  return { city, openAreaSelect }
}
