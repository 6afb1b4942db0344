import { mount, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { $isPermission } from '@/common/access'
import { $onfire } from '@/common/onfire'
import { closePages, openPage, registerPages, restartAt } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import PageStack from '@/navigation/PageStack.vue'
import { store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { startServer } from '@/test/server'
import ReviewVisit from './ReviewVisit.vue'

const path = '/sub-package1/pages/appointment-audit/appointment-audit'
const noRights = { accEmpisReview: false, parkEmpisReview: false }
let server: ReturnType<typeof startServer>
let app: VueWrapper

beforeEach(() => {
  server = startServer()
  server.state.people[0]!.accessToken = 'token'
  store('userInfo', { id: '1001', accessToken: 'token' })
  registerPages({
    [path]: async () => ({ default: ReviewVisit }),
    '/sub-package1/pages/appointment-audit/audit-success': async () => ({
      default: { render: () => 'done' },
    }),
  })
  feedback.toast = null
})

async function open(query: object, visReviewUserTypeDto?: object) {
  store('homeInfo', { currentCommunity: { id: '201' }, visReviewUserTypeDto })
  app?.unmount()
  app = mount(PageStack, { attachTo: document.body })
  await restartAt(path, { ...query })
  await vi.waitFor(() => expect(app.text()).toContain('1栋/1801'))
}
const buttons = () => app.findAll('.bottom-bar button')

test.each([
  ['their own guest', { id: '5903', isOwn: 1 }, noRights, 0],
  ['their own guest, with the right', { id: '5903', isOwn: 1 }, { accEmpisReview: 1, parkEmpisReview: 1 }, 2],
  ['their own guest, where the server decides', { id: '5903', isOwn: 1 }, undefined, 2],
  ['who asks them for a visit', { id: '5902' }, noRights, 2],
  ['who is next after their own guest', { id: '5902', isOwn: 1, isNext: 1 }, noRights, 2],
])('the decision on %s', async (_, query, rights, count) => {
  await open(query, rights)
  expect(buttons()).toHaveLength(count)
  // The app works for that community now.
  await vi.waitFor(() => expect($getUserInfo()?.currentCommunity?.name).toBe('枫林小区'))
})

test('who is elsewhere when the community arrives enters it on return', async () => {
  const answer = fetch
  let arrive: (() => void) | undefined
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (address.includes('getByCommunityId')) await new Promise<void>((resolve) => (arrive = resolve))
    return answer(address, init)
  })
  await open({ id: '5901' }, noRights)
  await openPage('/sub-package1/pages/appointment-audit/audit-success')
  arrive!()
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect($getUserInfo()?.currentCommunity).toBeUndefined()
  closePages()
  await vi.waitFor(() => expect($getUserInfo()?.currentCommunity?.name).toBe('枫林小区'))
})

test('what the user was at before a visit elsewhere goes on where they were', async () => {
  const community = () => $getUserInfo()?.currentCommunity?.id
  const loaded: unknown[] = []
  const listening = $onfire.on('selectCommunityEvent', ({ id }) => loaded.push(id))
  store('userInfo', { id: '1001', accessToken: 'token', currentCommunity: { id: '202', name: '河畔科技园' } })
  store('homeInfo', { permList: ['wy:repairs'] })
  await restartAt('/sub-package1/pages/appointment-audit/audit-success')
  await openPage(path, { id: '5902' })
  await vi.waitFor(() => expect(community()).toBe('201'))
  store('homeInfo', { permList: [] })
  closePages()
  expect(community()).toBe('202')
  expect($isPermission('wy:repairs')).toBe(true)
  // Else what is still being loaded for the visit would come after it.
  expect(loaded).toEqual(['201', '202'])
  $onfire.un(listening)
})

test('a rejection needs a reason, and is sent once', async () => {
  await open({ id: '5901' }, noRights)
  const decisions = () => server.asked.filter((asked) => asked.endsWith('/reviewById'))
  const [reject] = buttons()
  await reject!.trigger('click')
  expect(feedback.toast?.title).toBe('请输入驳回原因')
  expect(decisions()).toEqual([])

  await app.find('textarea').setValue('今天不在家')
  reject!.element.dispatchEvent(new Event('click'))
  reject!.element.dispatchEvent(new Event('click'))
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('已驳回'))
  expect(decisions()).toHaveLength(1)
})
