import { expect, test } from 'vitest'
import { CITY_LIST, COUNTRY_AREA_LIST, type RegionGroup } from '.'

const sizes = (list: RegionGroup<unknown>[]) =>
  list.map(({ name, areas }) => `${name}${areas.length}`).join(' ')
const rowsByLetter = <Row>(list: RegionGroup<Row>[]) => list.slice(1).flatMap((group) => group.areas)

test('every city and country is listed under its letter', () => {
  expect(sizes(CITY_LIST)).toBe(
    '★热门城市5 A10 B20 C15 D15 E3 F6 G11 H35 J21 K5 L28 M6 N12 P8 Q14 R2 S28 T15 W14 X21 Y25 Z25',
  )
  expect(sizes(COUNTRY_AREA_LIST)).toBe(
    '★热门12 A20 B22 C1 D5 E2 F6 G9 H6 J10 K8 L11 M20 N9 P1 Q0 R3 S18 T9 W7 X8 Y11 Z7',
  )
})

test('the popular cities and countries keep their order', () => {
  expect(CITY_LIST[0]!.areas.map((city) => city.value)).toEqual(['11', '31', '4403', '4401', '4201'])
  expect(COUNTRY_AREA_LIST[0]!.areas.map((country) => country.short).join(' ')).toBe(
    'CN HK MO TW US GB JP CA FR KR DE AU',
  )
})

test('every city has a unique code', () => {
  const codes = rowsByLetter(CITY_LIST).map((city) => city.value)
  expect(new Set(codes).size).toBe(339)
  expect(codes.filter((code) => !/^\d{4}$/.test(code))).toEqual(['11', '429005', '31', '12', '50'])
})

test.each([
  ['重庆市', { first: 'Z', value: '50', pinyin: 'ZhongQingShi' }],
  ['潜江市', { first: 'Q', value: '429005', pinyin: 'QianJiangShi' }],
  ['吕梁市', { first: 'L', value: '1411', pinyin: 'LvLiangShi' }],
  ['内江市', { first: 'N', value: '5110', pinyin: 'NaJiangShi' }],
  ['佛山市', { first: 'B', value: '4406', pinyin: 'FuShanShi' }],
  ['阿坝藏族羌族自治州', { first: 'A', value: '5132', pinyin: 'ABaCangZuQiangZuZiZhiZhou' }],
])('%s keeps its letter, code and pinyin', (name, row) => {
  expect(rowsByLetter(CITY_LIST).find((city) => city.name === name)).toEqual({ name, ...row })
})

// With a wrong calling code, the verification code goes to a stranger in another country.
test.each([
  ['安提瓜和巴布达', '1268'],
  ['东萨摩亚(美)', '1684'],
  ['多米尼加共和国', '1809'],
  ['格林纳达', '1473'],
  ['哈萨克斯坦', '7'],
  ['吉尔吉斯坦', '996'],
  ['尼泊尔', '977'],
  ['尼日尔', '227'],
  ['特立尼达和多巴哥', '1868'],
  ['乌兹别克斯坦', '998'],
])('the calling code of %s is +%s', (name, tel) => {
  expect(rowsByLetter(COUNTRY_AREA_LIST).find((country) => country.name === name)?.tel).toBe(tel)
})
