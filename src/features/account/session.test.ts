import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { registerPages, stack } from '@/navigation'
import { dialogs, feedback } from '@/navigation/dialogs'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { readStored, store } from '@/platform/storage'
import { $getUserInfo } from '@/records'
import { startServer } from '@/test/server'
import { enter } from './session'
import { sendOperatorSignIn } from './signIn'
import { signOut } from './signOut'

let server: ReturnType<typeof startServer>

const page = async () => ({ default: { render: () => null } })
registerPages({ '/pages/main/main': page, '/sub-package/pages/login/login': page })

async function signIn() {
  const { data } = await sendOperatorSignIn({ uniToken: 'token', openid: 'id' })
  await enter(data)
}

async function confirmSignOut() {
  const done = signOut()
  dialogs.at(-1)!.close(0)
  await done
}

beforeEach(async () => {
  localStorage.clear()
  server = startServer()
  await signIn()
})

test('a sign-in clears the previous session, but keeps quick opening on for the same user', async () => {
  const fillStorage = () => {
    store('isOpenQuickDoorOpen', true)
    store('verifyStatus', 1)
    store('personalCodeData', { qrCode: 'code' })
    store('loginAgreePrivacyPolicy', true)
    store('uniPushCid', 'phone')
  }
  fillStorage()
  await signIn()
  expect(readStored('verifyStatus')).toBeUndefined()
  expect(readStored('personalCodeData')).toBeUndefined()
  // Calls may have been switched off on another phone.
  expect(readStored('loginAgreePrivacyPolicy')).toBeUndefined()
  expect(readStored('isOpenQuickDoorOpen')).toBe(true)
  expect(readStored('uniPushCid')).toBeUndefined()

  fillStorage()
  store('extraData', { devSn: '417' })
  store('unheardPayments', [{ subject: 'a bill' }])
  await enter({ id: '1002', phone: '13800000002', accessToken: 'other' })
  expect(readStored('isOpenQuickDoorOpen')).toBeUndefined()
  expect(readStored('uniPushCid')).toBeUndefined()
  expect(readStored('extraData')).toEqual({ devSn: '417' })
  // The payer may sign in again, and must not pay twice.
  expect(readStored('unheardPayments')).toEqual([{ subject: 'a bill' }])
  expect($getUserInfo()).toEqual({ id: '1002', phone: '13800000002', accessToken: 'other' })
})

test('a sign-in moves door calls from the previous user to the new one', async () => {
  await import('@/common/sdkUtil/intercom')
  await flushPromises()
  const calls: string[] = []
  simulatedDoors.onCall = (method) => /VPhoneServer/.test(method) && calls.push(method)
  await enter({ id: '1002', phone: '13800000002', accessToken: 'other' })
  await vi.waitFor(() => expect(calls).toEqual(['exitVPhoneServer', 'loginVPhoneServer']))
})

test('signing out deletes the user’s data from the phone', async () => {
  store('homeInfo', { permList: ['wy:complaints'] })
  store('visPhone', '13900000000')
  store('notUploadedRecord', [{ eventTime: '2026-12-01 08:00:00' }])
  store('swipeModes', ['adds 17'])
  store('unheardPayments', [{ subject: 'a bill' }])
  await confirmSignOut()
  expect(stack.map(({ path }) => path)).toEqual(['/sub-package/pages/login/login'])
  const kept = ['lastUserId', 'notUploadedRecord', 'swipeModes', 'unheardPayments'].map(
    (key) => `hestrel.${key}`,
  )
  expect(Object.keys({ ...localStorage }).sort()).toEqual(kept)
  expect(server.state.people[0]!.accessToken).toBe('')
})

test('signing out fails without a connection, and the user stays signed in', async () => {
  server.offline = true
  await confirmSignOut()
  await flushPromises()
  expect(feedback.toast?.title).toBe('网络超时')
  expect($getUserInfo()?.phone).toBe('13800000001')
  expect(stack.at(-1)?.path).toBe('/pages/main/main')
})
