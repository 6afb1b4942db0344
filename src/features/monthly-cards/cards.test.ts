import { mount } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { stack } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import { store } from '@/platform/storage'
import { $editUserInfo } from '@/records'
import { noAnswer, notSignedIn } from '@/request'
import { startServer } from '@/test/server'
import {
  cardSwitches,
  extendCard,
  fetchFunctions,
  fetchOrder,
  followRequest,
  openCardExtension,
  openCardRecord,
  type CardRecord,
} from './cards'
import { useCardRequest } from './useCardRequest'

const opened = vi.hoisted(() => vi.fn<(path: string, values: object) => Promise<boolean>>())
vi.mock('@/navigation', async (original) => ({
  ...(await original<object>()),
  openPage: opened,
  replacePage: opened,
  useIsHere: () => ({ value: true }),
  useIsShown: () => ({ value: true }),
  useQuery: () => ({}),
}))

const home = { id: '201', name: '枫林小区', verifyType: 1 }
let server: ReturnType<typeof startServer>
const pageOpened = () => opened.mock.calls.map(([path]) => path.split('/').at(-1))

beforeEach(() => {
  opened.mockReset()
  server = startServer()
  feedback.toast = null
  store('userInfo', { accessToken: 'own', currentCommunity: home })
  store('homeInfo', {})
})

test.each([
  [{ code: 0, data: { status: 1 } }, 'month-card-audit'],
  [{ code: 0, data: { status: '3' } }, 'month-card-audit'],
  [{ code: 0, data: { status: 2 } }, 'card-postpone-status'],
  [{ code: 0, data: { status: 4 } }, 'month-card-postpone'],
  [{ code: 0, data: undefined }, 'month-card-postpone'],
  [{ code: 1 }, 'month-card-postpone'],
])('a card whose last request returns %j opens the page %s', async (answer, page) => {
  server.answer('', answer)
  await openCardExtension('parking', { id: '4101', communityId: '201' })
  expect(pageOpened()).toEqual([page])
})

test('neither a card nor a sent form opens a page once the sign-in has expired', async () => {
  server.answer('', { code: notSignedIn })
  await openCardExtension('parking', { id: '4101' })
  await followRequest('parking', {}, { id: '4201' })
  expect(opened).not.toHaveBeenCalled()
})

test('a card opens no page if the user leaves before the server answers', async () => {
  server.answer('', () => {
    stack.push({ path: '/a', route: {} } as never)
    return { code: 0, data: { status: 1 } }
  })
  await openCardExtension('parking', { id: '4101' })
  await openCardRecord('parking', { id: '4151' })
  stack.length = 0
  expect(opened).not.toHaveBeenCalled()
})

test('requests for a card of another community name that community in their header', async () => {
  const card = { id: '4101', communityId: '202', companyId: '302' }
  opened.mockResolvedValue(true)
  const places: string[] = []
  server.answer('', ({ headers }) => {
    places.push(`${headers.get('communityId')} ${headers.get('companyId')}`)
    return { code: 0, data: { id: '4201', communityId: '202', status: 2 } }
  })
  await openCardExtension('charging', card)
  const { data } = await extendCard('charging', {
    ...card,
    cardId: '4101',
    remark: '',
    carNo: '1',
    timeNum: 1,
  })
  await followRequest('charging', {}, data)
  const { item } = opened.mock.lastCall![1] as { item: CardRecord }
  await fetchOrder('charging', item)
  expect(places).toEqual(Array(4).fill('202 302'))
})

test.each([
  ['201', true],
  ['202', false],
])('a card of community %s can be extended if that community allows it: %s', async (communityId, delay) => {
  store('homeInfo', { currentCommunity: home })
  $editUserInfo({ functionConfig: { isOnlineCardDelay: 1 } })
  server.answer('', { code: 0, data: { functionConfig: { isOnlineCardDelay: 0 } } })
  expect(cardSwitches((await fetchFunctions(communityId)).data).delay).toBe(delay)
})

test.each([
  [1, 2, 'card-postpone-status', undefined],
  [1, 4, undefined, '月卡已办理成功'],
  [1, 5, undefined, '月卡已撤销办理'],
  [4, 4, undefined, undefined],
  [1, undefined, undefined, undefined],
])('a request listed with status %i, now %j, opens %s and shows: %s', async (listed, now, page, toast) => {
  server.answer('', { code: 0, data: now ? { status: now } : null })
  await openCardRecord('parking', { id: '4201', status: listed })
  expect([pageOpened()[0], feedback.toast?.title]).toEqual([page, toast])
})

test.each([
  [0, { id: '4201' }],
  [noAnswer, undefined],
])('a request that may have arrived (code %i) is not sent again', async (code, data) => {
  const send = vi.fn(async () => ({ code, msg: '', data: data as { id: string } }))
  let form!: ReturnType<typeof useCardRequest>
  const numbers = () => '粤B12345'
  mount({
    setup: () => ((form = useCardRequest('parking', { validate: () => [], send, numbers })), () => null),
  })
  vi.useFakeTimers()
  server.offline = true
  opened.mockResolvedValue(false)
  for (const _ of [1, 2]) {
    void form.submit()
    await vi.advanceTimersByTimeAsync(3000)
  }
  vi.useRealTimers()
  expect(send).toHaveBeenCalledOnce()
  expect(pageOpened()).toEqual(['month-card-history', 'month-card-history'])
})
