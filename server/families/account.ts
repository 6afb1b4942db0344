import { randomUUID } from 'node:crypto'
import { decipher } from '../cipher.ts'
import type { Person } from '../people.ts'
import { ok, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'

const findPerson = (account: string) =>
  state.people.find(({ phone, email }) => account && [phone, email].includes(account))

function signIn(person: Person) {
  person.accessToken = randomUUID()
  const { id, phone, email, accessToken, nickname, appAvatar, installEmpType } = person
  return ok({ id, phone: phone || email, accessToken, nickname, appAvatar, installEmpType })
}

export const account: Handlers = {
  '/appUser/app/login': {
    open({ params }) {
      const person = findPerson(decipher(params.phone))
      if (!person || person.password !== decipher(params.password)) return refuse('账号或密码错误')
      if (person.secondCode) {
        if (!params.verifyCode) return refuse('您的账号正在非常用手机登录', 10039)
        if (params.verifyCode !== person.secondCode) return refuse('验证码错误')
        delete person.secondCode
      }
      return signIn(person)
    },
  },
  '/appUser/app/logout': ({ user }) => {
    user.accessToken = ''
    return ok()
  },
}
