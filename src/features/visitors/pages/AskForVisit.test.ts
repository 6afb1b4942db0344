import { afterEach, expect, test, vi } from 'vitest'
import MomentField from '@/components/MomentField.vue'
import { closePages, openPage, registerPages } from '@/navigation'
import { store } from '@/platform/storage'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import { encrypt } from '../../../../server/encryption'
import { visitStore } from '../../../../server/visits'
import AskForVisit from './AskForVisit.vue'

afterEach(() => void vi.useRealTimers())

test('a request that the visitor starts before midnight and sends after it is for the new day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 23, 57) })
  startServer()
  const visitor = { name: '周明', phone: '13700000021', certNo: '11010519491231002X', gender: '1' }
  store('wxPlovaneVisitorUserInfo', visitor)
  const page = await openAsPage(AskForVisit, { scene: encodeURIComponent(encrypt('201')) })
  await vi.waitFor(() => expect(page.text()).toContain('枫林小区'))
  await page.get('[placeholder="请输入被访人正确姓名"]').setValue('陈晓雨')
  await page.get('[type=checkbox]').setValue(true)

  vi.setSystemTime(new Date(2027, 0, 1, 0, 1))
  const before = visitStore.visits.length
  await page.get('form').trigger('submit')
  await vi.waitFor(() => expect(visitStore.visits.length).toBe(before + 1))
  expect(visitStore.visits[0]).toMatchObject({
    accStartdatetime: '2027-01-01 00:01:00',
    accEnddatetime: '2027-01-01 23:59:00',
  })
})

test('the form has all fields that the community asks for before the visitor can type', async () => {
  startServer()
  const page = await openAsPage(AskForVisit, { scene: encodeURIComponent(encrypt('201')) })
  await vi.waitFor(() => page.get('[name=name]'))
  expect(page.text()).toContain('人脸照片')
})

test('a visit on another day ends on that day, too', async () => {
  startServer()
  const page = await openAsPage(AskForVisit, { scene: encodeURIComponent(encrypt('201')) })
  await vi.waitFor(() => expect(page.findAllComponents(MomentField)).toHaveLength(2))
  const [start, end] = page.findAllComponents(MomentField)
  for (const day of ['2099-01-02', '2099-01-01']) {
    start!.vm.$emit('update:modelValue', `${day} 09:00`)
    await vi.waitFor(() => expect(end!.text()).toContain(`${day} 23:59`))
  }
})

test('a visit without chosen times also starts now if the visitor has chosen another community', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 30, 9) })
  startServer()
  registerPages({ '/pages/area-select/area-select': async () => ({ default: { render: () => null } }) })
  const query = { type: '3', communityId: '202', aesid: encodeURIComponent(encrypt('202')) }
  const earlier = await openAsPage(AskForVisit, query)
  await (await vi.waitFor(() => earlier.get('[aria-label^="选择项目"]'))).trigger('click')
  vi.setSystemTime(new Date(2026, 11, 30, 9, 2))
  const page = await openAsPage(AskForVisit, query)
  await vi.waitFor(() => expect(page.text()).toContain('提交后4小时内有效'))
  vi.setSystemTime(new Date(2026, 11, 30, 12, 50))
  await openPage('/pages/main/main')
  closePages()
  await vi.waitFor(() => expect(page.text()).toContain('2026-12-30 12:50'))
})
