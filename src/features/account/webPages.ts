// The addresses of the web pages that the app shows.
import { $t } from '@/locale'
import { readRecord, writeAddress, type Query } from '@/navigation'
import { $getAppInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

const { h5Link, callPagesLink, appName, parkingPaymentLink, filingRegistryLink } = uniEnvConfigParams

/** A page of the maker's website. */
export const makerPage = (name: string, values?: Query) => writeAddress(h5Link + name, values)
export const legalPage = (name: string) => makerPage(name, { appName })
const livePage = (name: string, values: Query) => writeAddress((callPagesLink || h5Link) + name, values)

type Values = Partial<Query>

interface WebPage {
  address: string
  title: string
}

const pages: Record<string, (query: Values) => WebPage> = {
  1: () => ({ address: legalPage('privacy-zh'), title: $t('login.privacy-policy', '隐私协议') }),
  2: () => ({ address: legalPage('protocol'), title: $t('user_agreement', '用户协议') }),
  3: () => ({ address: legalPage('personalInfoCollectList'), title: '个人信息收集清单' }),
  4: () => ({ address: legalPage('sdkInfoCollectList'), title: '第三方信息共享清单' }),
  5: () => ({ address: parkingPaymentLink, title: '临时停车费' }),
  6: (query) => ({ address: callPage(query), title: '物业客服' }),
  7: (query) => ({ address: callPage(query), title: '出入保安' }),
  8: () => ({ address: parkingPaymentLink, title: '缴月卡费' }),
  9: ({ obj = '' }) => ({
    address: livePage('oneCodePass/trtc', { menuObj: obj }),
    title: $t('call', '呼叫'),
  }),
  10: () => ({ address: filingRegistryLink, title: '' }),
  11: ({ obj }) => ({ address: cameraPage(obj), title: $t('view_video', '查看视频') }),
}

const callPage = ({ communityId = '' }: Values) => livePage('trtc/index', { aesCommunityId: communityId })

function cameraPage(camera?: string) {
  const { devSn = '', devName = '', communityId = '' } = readRecord<Values>(camera) ?? {}
  return livePage('video/tgDevCall', { devSn, devName, communityId })
}

export const webPageOf = (query: Values): WebPage | undefined => pages[Number(query.index)]?.(query)

/** The address in a link, with the invoice or the phone's brand for its page. Some links encode the address twice. */
export function linkAddress({ url = '', invoiceUrl }: Values) {
  if (!url) return ''
  const plain = /^https?%3a/i.test(url) ? decodeURIComponent(url) : url
  const brand = $getAppInfo().systemInfo?.brand.toLowerCase() ?? ''
  return writeAddress(plain, invoiceUrl ? { url: invoiceUrl } : { brand })
}
