import cities from './cities.json'
import countries from './countries.json'

export interface RegionGroup<Row> {
  /** A capital letter or, for the group of popular rows, a title that begins with "★". */
  name: string
  areas: Row[]
}

export interface CityRow {
  name: string
  /** The division's code in GB/T 2260, without its trailing zeros. */
  value: string
  pinyin: string
  first: string
}

export interface CountryRow {
  short: string
  name: string
  en: string
  /** The international calling code, without "+". */
  tel: string
  pinyin: string
  first: string
}

/** Puts a group of popular rows before the groups by letter, which also contain them. */
function withHotGroup<Row extends { name: string }>(
  title: string,
  hotNames: string[],
  letters: Record<string, Row[]>,
) {
  const groups = Object.entries(letters).map(([first, rows]) => ({
    name: first,
    areas: rows.map((row) => ({ ...row, first })),
  }))
  const rows = groups.flatMap((group) => group.areas)
  const hotRows = hotNames.flatMap((name) => rows.filter((row) => row.name === name))
  return [{ name: title, areas: hotRows }, ...groups]
}

export const CITY_LIST: RegionGroup<CityRow>[] = withHotGroup(
  '★热门城市',
  ['北京市', '上海市', '深圳市', '广州市', '武汉市'],
  cities,
)

export const COUNTRY_AREA_LIST: RegionGroup<CountryRow>[] = withHotGroup(
  '★热门',
  [
    '中国',
    '香港(中国)',
    '澳门（中国）',
    '台湾（中国）',
    '美国',
    '英国',
    '日本',
    '加拿大',
    '法国',
    '韩国',
    '德国',
    '澳大利亚',
  ],
  countries,
)
