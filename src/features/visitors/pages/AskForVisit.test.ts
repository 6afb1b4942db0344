import { afterEach, expect, test, vi } from 'vitest'
import MomentField from '@/components/MomentField.vue'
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

test('a visit on another day ends on that day, too', async () => {
  startServer()
  const page = await openAsPage(AskForVisit, { scene: encodeURIComponent(encrypt('201')) })
  await vi.waitFor(() => expect(page.findAllComponents(MomentField)).toHaveLength(2))
  const [start, end] = page.findAllComponents(MomentField)
  start!.vm.$emit('update:modelValue', '2099-01-02 09:00')
  await vi.waitFor(() => expect(end!.text()).toContain('2099-01-02 23:59'))
})
