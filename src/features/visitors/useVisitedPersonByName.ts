// The person to visit. Their id, phone number and rooms always match the name in the form.
import { placePath } from '@/common/format'
import { shallowRef, watch } from 'vue'
import { $showToast } from '@/navigation'
import { listOf, load } from '@/request'
import type { Appointment } from './appointment'

interface Person {
  id: string
  name?: string
  phone?: string
  /** 2: staff. */
  empType?: number
}

interface PersonRoom {
  id: string
  name: string
  buildingName?: string
}

const read = <Row>(operation: string, data: object) =>
  listOf(load<Row[]>(`/visEmpVisitor/h5/${operation}`, { ...data, isForceLogin: false }))

type Visited = Pick<
  Appointment,
  'visitedEmp' | 'visitedPhone' | 'empId' | 'visitedEmpType' | 'roomId' | 'roomName'
>

interface Options {
  communityId: () => string | undefined
  /** Message if nobody has the entered name. */
  notFoundText: string
  /** The visitor chooses the rooms independently of the person. */
  choosesRooms?: () => boolean
  /** If several people have the name, the visitor chooses among the rooms of all of them. */
  offersAllRooms?: boolean
}

export function useVisitedPersonByName(
  form: Visited,
  { communityId, notFoundText, choosesRooms, offersAllRooms }: Options,
) {
  const rooms = shallowRef<{ key: string; value: string; person: Pick<Person, 'id' | 'phone'> }[]>([])
  // Goes up with each new name, so that late answers for an earlier one are ignored.
  let round = 0
  // The look-up of the entered name. Undefined if it has yet to start, or to be repeated.
  let lookUp: Promise<false | void> | undefined

  function setName(visitedEmp: string, { id = '', phone = '', empType }: Partial<Person> = {}) {
    round++
    lookUp = undefined
    rooms.value = []
    Object.assign(form, { visitedEmp, empId: id, visitedPhone: phone, visitedEmpType: empType })
    if (!choosesRooms?.()) Object.assign(form, { roomId: '', roomName: '' })
  }

  async function fetchRooms(people: Pick<Person, 'id' | 'phone'>[]) {
    const own = round
    const answers = await Promise.all(
      people.map(({ id }) =>
        read<PersonRoom>('getRoomListByEmpId', { empId: id, communityId: communityId() }),
      ),
    )
    if (own !== round || answers.some(({ code }) => code !== 0)) return
    rooms.value = answers.flatMap(({ data }, at) =>
      data.map(({ id, name, buildingName }) => ({
        key: String(id),
        value: placePath(buildingName, name),
        person: people[at]!,
      })),
    )
    // If several people have the name, let the visitor choose: anybody can register under a neighbour's name.
    if (rooms.value.length === 1 && people.length === 1) form.roomId = rooms.value[0]!.key
    return rooms.value.length
  }
  watch(
    () => form.roomId,
    (roomId) => {
      const { person } = rooms.value.find(({ key }) => key === roomId) ?? {}
      if (person) choose(person)
    },
  )
  const choose = ({ id, phone = '' }: Pick<Person, 'id' | 'phone'>) =>
    void Object.assign(form, { empId: id, visitedPhone: phone })

  // Returns false if nobody has this name. The visitor has then been told.
  async function find(empName: string): Promise<false | void> {
    const own = round
    const { code, data } = await read<Person>('getEmpListByEmpName', {
      communityId: communityId(),
      empName,
    })
    if (own !== round) return
    if (code !== 0) return void (lookUp = undefined)
    const [person, other] = data
    if (!person) {
      // Search again, and tell the visitor again, if they submit the form with this name.
      lookUp = undefined
      $showToast(notFoundText)
      return false
    }
    if (!other) choose(person)
    else if (!offersAllRooms) return
    if ((await fetchRooms(data)) === undefined && own === round) lookUp = undefined
  }

  // Looks up the entered name once. Further calls wait for the same answer.
  function search() {
    const empName = form.visitedEmp.trim()
    if (empName && communityId()) lookUp ??= find(empName)
    return lookUp
  }

  // Fills in a person that the visitor has chosen on another page.
  async function setPerson(person: Person) {
    setName(person.name ?? '', person)
    if (!person.id || person.empType === 2 || choosesRooms?.()) return
    if ((await fetchRooms([person])) === 0) $showToast('未查询到该住户信息，请检查被访人资料是否正确')
  }

  return { rooms, setName, search, setPerson }
}
