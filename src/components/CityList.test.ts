import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { CITY_LIST, COUNTRY_AREA_LIST } from '@/locale/regions'
import CityList from './CityList.vue'

test.each([
  ["Tai'an", 'TaiAnShi', CITY_LIST],
  ['New Zealand', 'NewZealand', COUNTRY_AREA_LIST],
])('%s finds %s', async (typed, name, groups) => {
  const list = mount(CityList, { props: { groups } })
  await list.get('input').setValue(typed)
  await vi.waitFor(() =>
    expect(list.findAll('.van-cell-group button').map((row) => row.text())).toEqual([name]),
  )
})
