import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openPage, registerPages, restartAt, type PagePath } from '@/navigation'
import PageStack from '@/navigation/PageStack.vue'
import { startServer } from '@/test/server'
import { pages } from './otherPages'

const community = 'getHomePageData'
const card = { id: '4101', cardType: 1, communityId: '202' }

test.each<[PagePath, Record<string, unknown>, refused: string, text: string]>([
  ['/sub-package/pages/convenient-charging/recharge', {}, 'payWallet/app/getOne', '暂无数据'],
  ['/mine/pages/refund/refund', {}, 'getRefundingRecord', '1.您的退款金额'],
  ['/sub-package/pages/payment/month-card-info', card, community, '持卡人姓名'],
  ['/sub-package/pages/payment/month-card-postpone', { item: card }, community, '办理时长'],
  ['/sub-package1/pages/authentication/identity', { houseObj: { communityId: '202' } }, community, '证件号'],
])(
  '%s also opens for users to whom the server refuses what they don’t have yet',
  async (path, values, refused, text) => {
    startServer('1001').refuse(refused)
    registerPages({ ...pages, '/pages/main/main': async () => ({ default: { render: () => 'main' } }) })
    const app = mount(PageStack, { attachTo: document.body })
    await restartAt('/pages/main/main')
    await openPage(path, values)
    await vi.waitFor(() => expect(app.text()).toContain(text))
    app.unmount()
  },
)
