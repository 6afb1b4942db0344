// People who charge for free at a site, or without a service fee.
import { createStore } from './state.ts'

const person = { communityId: '201', deptName: '枫林小区充电站', genderName: '男' }

export const freeCharging = createStore(() => ({
  freePersons: [
    { ...person, id: '7301', name: '赵师傅', phone: '13900000301', freeChgType: 1 },
    { ...person, id: '7302', name: '周敏', phone: '13900000302', freeChgType: 1, genderName: '女' },
    { ...person, id: '7303', name: '孙工', phone: '13900000303', freeChgType: 2 },
  ],
  nextId: 7401,
}))
