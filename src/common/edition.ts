// What differs between editions of the app: the words for an office park, the brand and the currency.
import { $t } from '@/locale'
import { brands } from '@/locale/brands'
import { $getAppInfo, currentCommunity } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** The industry type of an office park. */
export const officeParkIndustryType = 4

/** The order matters: each word is replaced in the result of the replacement before it. */
const officeWords = [
  ['出租屋房间', '空间'],
  ['房间', '空间'],
  ['房屋', '空间'],
  ['房', '空间'],
  ['小区', '园区'],
  ['社区', '园区'],
  ['业主', '管理员'],
  ['家属', '员工'],
  ['租客', '公寓人员'],
  ['住户', '租户人员'],
  ['入住', '入租'],
] as const

/** Rewords a text if it is for an office park. `industryType` defaults to that of the current community. */
export function $replaceText(text: string, industryType?: number | string) {
  const community = currentCommunity()
  const type = industryType || (community ? community.industryType : uniEnvConfigParams.industryType)
  // Some servers leave names out.
  if (Number(type) !== officeParkIndustryType || typeof text !== 'string') return text
  return officeWords.reduce((result, [word, officeWord]) => result.replaceAll(word, officeWord), text)
}

/** The types of rooms in an office park, with the colours of their tags. */
export const $getRoomTypeOptions = () => [
  { value: 0, name: '普通房间', color: '#A9DCFD' },
  { value: 1, name: '办公室', color: '#CE9CED' },
  { value: 2, name: '会议室', color: '#FFA940' },
  { value: 3, name: '公寓', color: '#C6E0A7' },
  { value: 4, name: '工位', color: '#FD8567' },
  { value: 5, name: '联合办公室', color: '#1890FF' },
]

/** A brand's name in the user's language. If it is empty, use the setting `showAppName`. */
export function $getAppConfigI18n(brand: string) {
  const nameOf = (key: string) => (brands[key] ? brands[key][$getAppInfo().language ?? ''] : $t(key, ''))
  return nameOf(brand) || nameOf(brand.replaceAll('-', '_')) || ''
}

/** For example "zh-cn". To check for Chinese, use `$platformObj.isCN()`. */
export function $getLanguageLowerCase() {
  const { language, systemInfo } = $getAppInfo()
  return (language ?? systemInfo?.language ?? '').toLowerCase()
}

const servedBy = (address: string) => address !== '' && uniEnvConfigParams.baseURL.includes(address)

export const $isQuarlin = () => uniEnvConfigParams.quarlinAddresses.some(servedBy)
export const $isBrask = () => servedBy(uniEnvConfigParams.braskAddress)

export const $getCurrencySymbol = () => ($isQuarlin() ? 'S$' : '￥')
