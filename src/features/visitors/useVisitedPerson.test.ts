import { expect, test, vi } from 'vitest'
import { nextTick, reactive } from 'vue'
import { startServer } from '@/test/server'
import { emptyAppointment } from './appointment'
import { useVisitedPerson } from './useVisitedPerson'

test('the form has the id, phone number and rooms of the last entered name, despite late answers', async () => {
  startServer()
  const answer = fetch
  // The answers for the first name arrive last.
  const isLate = (address: string) => address.includes(encodeURIComponent('陈晓雨'))
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) => {
    if (isLate(address)) await new Promise((resolve) => setTimeout(resolve, 100))
    return answer(address, init)
  })
  const form = reactive(emptyAppointment())
  const { rooms, name, search } = useVisitedPerson(form, { communityId: () => '201', nobody: '' })

  name('陈晓雨')
  const late = search()
  name('王强')
  await search()
  await late
  expect(form).toMatchObject({ empId: '1002', visitedPhone: '13800000002', roomId: '502' })
  expect(rooms.value).toMatchObject([{ key: '502', value: '1栋/1802' }])

  name('王')
  expect(form).toMatchObject({ empId: '', visitedPhone: '', roomId: '' })
  expect(rooms.value).toEqual([])
})

test('rooms that the visitor has chosen stay when they choose the person to visit', async () => {
  startServer()
  const form = reactive({ ...emptyAppointment(), roomId: '501,502', roomName: '1801,1802' })
  const { take } = useVisitedPerson(form, { communityId: () => '201', nobody: '', choosesRooms: () => true })
  await take({ id: '1002', name: '王强', phone: '13800000002', empType: 1 })
  expect(form).toMatchObject({ empId: '1002', roomId: '501,502', roomName: '1801,1802' })
})

test('a new search retries rooms that failed to load, and a second search waits for its answer', async () => {
  startServer()
  const answer = fetch
  const asked = vi.fn<(address: string) => void>()
  vi.stubGlobal('fetch', (address: string, init: RequestInit) => {
    asked(address)
    return asked.mock.calls.length === 2 ? Promise.reject(new TypeError('lost')) : answer(address, init)
  })
  const form = reactive(emptyAppointment())
  const { name, search } = useVisitedPerson(form, { communityId: () => '201', nobody: '' })

  name('陈晓雨')
  await search()
  expect(form.roomId).toBe('')
  void search()
  await search()
  expect(form.roomId).toBe('501')
  expect(asked).toHaveBeenCalledTimes(4)
})

async function seekNamesake() {
  const form = reactive(emptyAppointment())
  const { rooms, name, search } = useVisitedPerson(form, {
    communityId: () => '201',
    nobody: '',
    offersAllRooms: true,
  })
  name('王强')
  await search()
  return { form, rooms }
}

test('the visitor chooses between two people of the same name by their room', async () => {
  const server = startServer()
  // A neighbour has registered under the name of 王强 in 1802.
  server.state.people[0]!.realName = '王强'
  const { form, rooms } = await seekNamesake()
  // Until the visitor chooses a room, the form has only the name.
  expect(form).toMatchObject({ roomId: '', empId: '', visitedPhone: '' })
  expect(rooms.value.map(({ key }) => key)).toEqual(['501', '502'])
  form.roomId = '502'
  await nextTick()
  expect(form).toMatchObject({ empId: '1002', visitedPhone: '13800000002' })
})

test('if the server refuses one namesake’s rooms, the visitor can still choose the other’s', async () => {
  const server = startServer()
  server.state.people[0]!.realName = '王强'
  const answer = fetch
  vi.stubGlobal('fetch', async (address: string, init: RequestInit) =>
    address.includes('getRoomListByEmpId') && address.includes('empId=1001')
      ? Response.json({ code: 500, msg: '' })
      : answer(address, init),
  )
  const { rooms } = await seekNamesake()
  expect(rooms.value.map(({ key }) => key)).toEqual(['502'])
})
