import { mount, type VueWrapper } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { currentPage, openAddress, registerPages, restartAt } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import PageStack from '@/navigation/PageStack.vue'
import { store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { startServer } from '@/test/server'
import { visitStore } from '../../../../server/visits'
import { approved, pending } from '../visits'
import ReviewDone from './ReviewDone.vue'
import VisitDetails from './VisitDetails.vue'

const path = '/sub-package1/pages/appointment-audit/appointment-audit'
const visitors = '/sub-package1/pages/vis/vis'
const noRights = { accEmpisReview: false, parkEmpisReview: false }
let server: ReturnType<typeof startServer>
let app: VueWrapper

beforeEach(() => {
  server = startServer('1001')
  registerPages({
    [path]: async () => ({ default: VisitDetails }),
    '/sub-package1/pages/appointment-audit/audit-success': async () => ({ default: ReviewDone }),
    [visitors]: async () => ({ default: { render: () => 'an invitation' } }),
  })
  feedback.toast = null
})

async function open(query: object, visReviewUserTypeDto?: object) {
  store('homeInfo', { currentCommunity: { id: '201', name: '枫林小区' }, visReviewUserTypeDto })
  app?.unmount()
  app = mount(PageStack, { attachTo: document.body })
  await restartAt(path, { ...query })
  await vi.waitFor(() => expect(app.text()).toContain('1栋/1801'))
}
const buttons = () => app.findAll('.bottom-bar button')

test.each([
  ['without rights can’t review their own guest', { id: '5903', isOwn: 1 }, noRights, 0],
  ['with rights reviews their guest', { id: '5903', isOwn: 1 }, { accEmpisReview: 1, parkEmpisReview: 1 }, 2],
  ['with unknown rights can try to review their own guest', { id: '5903', isOwn: 1 }, undefined, 2],
  ['without rights can review a visitor who asks to visit them', { id: '5902' }, noRights, 2],
])('a resident %s', async (_, query, rights, count) => {
  await open(query, rights)
  expect(buttons()).toHaveLength(count)
})

test('the user approves a visit to another community without switching to it', async () => {
  const own = { id: '202', name: '河畔科技园' }
  store('userInfo', { id: '1001', accessToken: 'token', currentCommunity: own })
  const places: Record<string, string | null> = {}
  for (const operation of ['reviewById', 'getNotReviewedData'])
    server.answer(operation, ({ headers }) => {
      places[operation] = headers.get('communityId')
      return { code: 0, msg: '审核通过' }
    })
  await open({ id: '5901' }, noRights)
  await buttons().at(-1)!.trigger('click')
  await vi.waitFor(() => expect(feedback.toast?.title).toBe('审核通过'))
  await vi.waitFor(() => expect(places).toEqual({ reviewById: '201', getNotReviewedData: '201' }))
  expect($getUserInfo()?.currentCommunity).toEqual(own)
})

test('after a request that a message has opened over an invitation, the user sees the other requests', async () => {
  await open({ id: '5901' })
  await restartAt(visitors)
  await openAddress(`${path}?id=5901`)
  await vi.waitFor(() => buttons().at(-1)!.trigger('click'))
  await vi.waitFor(() => expect(app.text()).toContain('查看全部'))
  await app.findAll('button').at(-1)!.trigger('click')
  await vi.waitFor(() =>
    expect(currentPage()).toMatchObject({ path: visitors, query: { appointVisIndex: '1' } }),
  )
})

test('approving a request that a message has opened over another one needs a confirmation', async () => {
  await open({ id: '5901' }, noRights)
  await openAddress(`${path}?id=5902`)
  await vi.waitFor(() => expect(app.findAll('.bottom-bar')).toHaveLength(2))
  await buttons().at(-1)!.trigger('click')
  await vi.waitFor(() => expect(dialogs.at(-1)?.modal?.content).toContain('13700000012'))
  expect(server.asked.join()).not.toContain('reviewById')
  dialogs.at(-1)!.close()
})

test.each([
  ['approval', pending, '审核通过'],
  ['refusal, after a colleague has decided,', approved, '该申请已审核'],
])('a late %s names the visitor, as the user may be reading the next request', async (_, status, text) => {
  await open({ id: '5901' }, noRights)
  visitStore.visits.find(({ id }) => id === '5901')!.reviewStatus = status
  const answer = server.hold('reviewById')
  await buttons().at(-1)!.trigger('click')
  await restartAt(path, { id: '5902' })
  answer()
  await vi.waitFor(() => expect(feedback.toast?.title).toContain(text))
  await vi.waitFor(() => expect(feedback.toast?.title).toContain('周敏'))
})

test('approving a visit of ten years asks the user to confirm its length', async () => {
  const visit = visitStore.visits.find(({ id }) => id === '5901')!
  Object.assign(visit, { accStartdatetime: '2026-12-26 09:00:00', accEnddatetime: '2036-12-26 18:00:00' })
  await open({ id: '5901' }, noRights)
  await buttons().at(-1)!.trigger('click')
  await vi.waitFor(() => expect(dialogs.at(-1)?.modal?.content).toContain('87681小时'))
  expect(server.asked.join()).not.toContain('reviewById')
  dialogs.at(-1)!.close()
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
