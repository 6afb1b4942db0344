// The web pages that the app shows by number, and where they stand.
import { $t } from '@/locale'
import { readRecord, writeAddress, type Query } from '@/navigation'
import { uniEnvConfigParams } from '@/settings'

export interface WebPage {
  address: string
  title: string
}

const { h5Link, appName, parkingPaymentLink, filingRegistryLink } = uniEnvConfigParams

/** A page of the maker's web site. */
export const makerPage = (name: string, values?: Record<string, unknown>) =>
  writeAddress(h5Link + name, values)

const pages: Record<string, (query: Query) => WebPage> = {
  1: () => ({
    address: makerPage('privacy-zh', { appName }),
    title: $t('privacy_statement', '隐私协议'),
  }),
  2: () => ({ address: makerPage('protocol', { appName }), title: $t('user_agreement', '用户协议') }),
  3: () => ({ address: makerPage('personalInfoCollectList', { appName }), title: '个人信息收集清单' }),
  4: () => ({ address: makerPage('sdkInfoCollectList', { appName }), title: '第三方信息共享清单' }),
  5: () => ({ address: parkingPaymentLink, title: '临时停车费' }),
  6: ({ communityId }) => ({
    address: makerPage('trtc/index', { aesCommunityId: communityId }),
    title: '物业客服',
  }),
  7: ({ communityId }) => ({
    address: makerPage('trtc/index', { aesCommunityId: communityId }),
    title: '出入保安',
  }),
  8: () => ({ address: parkingPaymentLink, title: '缴月卡费' }),
  9: ({ obj }) => ({ address: makerPage('oneCodePass/trtc', { menuObj: obj }), title: '呼叫' }),
  10: () => ({ address: filingRegistryLink, title: '' }),
  11({ obj }) {
    const { devSn, devName, communityId } = readRecord<Query>(obj) ?? {}
    return { address: makerPage('video/tgDevCall', { devSn, devName, communityId }), title: '查看视频' }
  },
}

export const webPageOf = (query: Query): WebPage | undefined => pages[Number(query.index)]?.(query)
