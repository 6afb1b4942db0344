import { expect, test } from 'vitest'
import { $getAppInfo, rebuildAppInfo } from '@/records'
import { linkAddress, webPageOf } from './webPages'

test.each([
  [{ index: '1' }, '/web/#/privacy-zh?appName=hestrel', '隐私协议'],
  [{ index: '2' }, '/web/#/protocol?appName=hestrel', '用户协议'],
  [{ index: '7', communityId: 'a+b=' }, '/web/#/trtc/index?aesCommunityId=a%2Bb%3D', '出入保安'],
  [
    { index: '11', obj: '{"devSn":"17","devName":"东门&西门","communityId":201}' },
    `/web/#/video/tgDevCall?devSn=17&devName=${encodeURIComponent('东门&西门')}&communityId=201`,
    '查看视频',
  ],
])('the query %o opens the web page %s', (query, address, title) => {
  expect(webPageOf(query)).toEqual({ address, title })
})

test('an unknown or missing page number opens no web page', () => {
  expect(webPageOf({ index: '12' })).toBeUndefined()
  expect(webPageOf({})).toBeUndefined()
})

test.each([
  ['https://pay.example/#/order', undefined, 'https://pay.example/#/order?brand=oppo'],
  ['https://pay.example/?order=7', undefined, 'https://pay.example/?order=7&brand=oppo'],
  ['https%3A%2F%2Fpay.example%2F%3Forder%3D7', undefined, 'https://pay.example/?order=7&brand=oppo'],
  [
    '/web/#/invoice/downloadInvoice',
    'https://files.example/1.pdf?a=1&b=2',
    `/web/#/invoice/downloadInvoice?url=${encodeURIComponent('https://files.example/1.pdf?a=1&b=2')}`,
  ],
])('the link %s (invoice: %s) opens %s', (url, invoiceUrl, address) => {
  rebuildAppInfo({ ...$getAppInfo().systemInfo!, platform: 'android', system: 'Android 14', brand: 'OPPO' })
  expect(linkAddress({ url, ...(invoiceUrl && { invoiceUrl }) })).toBe(address)
})
