import { expect, test } from 'vitest'
import { nextTick, reactive } from 'vue'
import { startServer } from '@/test/server'
import { emptyAppointment } from './appointment'
import { useVisitedPersonByName } from './useVisitedPersonByName'

test('the form has the id, phone number and rooms of the last entered name, despite late answers', async () => {
  const answerFirst = startServer().hold(encodeURIComponent('陈晓雨'))
  const form = reactive(emptyAppointment())
  const { rooms, setName, search } = useVisitedPersonByName(form, {
    communityId: () => '201',
    notFoundText: '',
  })

  setName('陈晓雨')
  const late = search()
  setName('王强')
  await search()
  answerFirst()
  await late
  expect(form).toMatchObject({ empId: '1002', visitedPhone: '13800000002', roomId: '502' })
  expect(rooms.value).toMatchObject([{ key: '502', value: '1栋/1802' }])

  setName('王')
  expect(form).toMatchObject({ empId: '', visitedPhone: '', roomId: '' })
  expect(rooms.value).toEqual([])
})

test('rooms that the visitor has chosen stay when they choose the person to visit', async () => {
  startServer()
  const form = reactive({ ...emptyAppointment(), roomId: '501,502', roomName: '1801,1802' })
  const { setPerson } = useVisitedPersonByName(form, {
    communityId: () => '201',
    notFoundText: '',
    choosesRooms: () => true,
  })
  await setPerson({ id: '1002', name: '王强', phone: '13800000002', empType: 1 })
  expect(form).toMatchObject({ empId: '1002', roomId: '501,502', roomName: '1801,1802' })
})

test('a new search retries rooms that failed to load, and a second search waits for its answer', async () => {
  const server = startServer()
  const reconnect = server.lose('getRoomListByEmpId')
  const form = reactive(emptyAppointment())
  const { setName, search } = useVisitedPersonByName(form, { communityId: () => '201', notFoundText: '' })

  setName('陈晓雨')
  await search()
  expect(form.roomId).toBe('')
  reconnect()
  void search()
  await search()
  expect(form.roomId).toBe('501')
  expect(server.asked).toHaveLength(4)
})

test('the visitor chooses between two people of the same name by their room', async () => {
  const server = startServer()
  // A neighbour has registered under the name of 王强 in 1802.
  server.state.people[0]!.realName = '王强'
  const form = reactive(emptyAppointment())
  const { rooms, setName, search } = useVisitedPersonByName(form, {
    communityId: () => '201',
    notFoundText: '',
    offersAllRooms: true,
  })
  setName('王强')
  await search()
  // Until the visitor chooses a room, the form has only the name.
  expect(form).toMatchObject({ roomId: '', empId: '', visitedPhone: '' })
  expect(rooms.value.map(({ key }) => key)).toEqual(['501', '502'])
  form.roomId = '502'
  await nextTick()
  expect(form).toMatchObject({ empId: '1002', visitedPhone: '13800000002' })
})
