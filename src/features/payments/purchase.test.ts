import { expect, test, vi } from 'vitest'
import type { Component } from 'vue'
import { feedback } from '@/navigation/dialogs'
import { openAsPage } from '@/test/page'
import { startServer } from '@/test/server'
import Bills from './pages/Bills.vue'
import PreDeposit from './pages/PreDeposit.vue'

const who = { communityId: '201', accessToken: 'token' }

test.each<[string, Component, Record<string, unknown>, string]>([
  ['a bill that is already paid', Bills, { item: { ...who, orderIds: 'WY5017701,WY0' } }, '账单可能已缴'],
  ['another user’s room', PreDeposit, { payInfo: { ...who, roomId: '502', fee: '10' } }, '暂无房屋信息'],
  ['the amount 0', PreDeposit, { payInfo: { ...who, roomId: '501', fee: '0' } }, '金额必须大于0'],
  ['the amount “1e3”', PreDeposit, { ...who, platformType: 2, roomId: '501', fee: '1e3' }, '金额必须大于0'],
])('the app takes no payment for %s', async (_, page, values, told) => {
  const server = startServer('1001')
  feedback.toast = null
  await openAsPage(page, values)
  await vi.waitFor(() => expect(feedback.toast?.title).toBe(told))
  expect(server.asked.filter((path) => /\w+pay$|\/pay|recharge$/i.test(path))).toEqual([])
})
