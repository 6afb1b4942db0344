import { randomUUID } from 'node:crypto'
import { decrypt, encrypt } from '../encryption.ts'
import { newPerson, sampleCode, withoutAccount, type Person } from '../people.ts'
import { ok, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { newId, state } from '../state.ts'
import { keepPicture } from '../uploads.ts'

const findPerson = (account = '') =>
  state.people.find(({ password, phone, email }) => password && account && [phone, email].includes(account))

function signIn(person: Person) {
  person.accessToken = randomUUID()
  const { id, phone, accessToken, nickname, appAvatar, installEmpType, isRealNameManage } = person
  return ok({ id, phone, accessToken, nickname, appAvatar, installEmpType, isRealNameManage })
}

const codeLifetime = 5 * 60_000

/** Sends a verification code to the phone number or e-mail address in the given field. */
const sendCode =
  (field: string): Handler =>
  ({ params }) => {
    const account = decrypt(params[field])
    if (!account) return refuse('请输入手机号或邮箱')
    state.codes[account] = Date.now() + codeLifetime
    return ok()
  }

function refusedCode(account = '', code = '') {
  const until = state.codes[account]
  if (!until || code !== sampleCode) return refuse('验证码错误')
  if (until < Date.now()) return refuse('验证码已过期，请重新获取')
  return
}

const isFree = (field: string, taken: string, code?: number) => ({
  open: ({ params }: Ask) => (findPerson(params[field]?.trim()) ? refuse(taken, code) : ok()),
})

const register = (field: 'phone' | 'email'): Handler => {
  return ({ params }) => {
    const account = params[field] ?? ''
    const refused = refusedCode(account, params.verifyCode)
    if (refused) return refused
    if (findPerson(account)) return refuse('该账号已注册')
    // Residents may be known by their phone number before they have an account.
    const resident = state.people.find(({ phone }) => phone === account)
    const person = resident ?? newPerson({ id: newId(), phone: account, realName: '', gender: -1 })
    if (!resident) state.people.push(person)
    person.password = params.password ?? ''
    if (field === 'email') person.email = account
    delete state.codes[account]
    return ok()
  }
}

const resetPassword = (field: string): Handler => {
  return ({ params }) => {
    const account = params[field] ?? ''
    const person = findPerson(account)
    if (!person) return refuse('账号不存在')
    const refused = refusedCode(account, params.verifyCode)
    if (refused) return refused
    Object.assign(person, { password: params.password, accessToken: '' })
    delete state.codes[account]
    return ok()
  }
}

// Signing in and out, registration, and changes to the user's own account.
export const account: Handlers = {
  '/appUser/app/login': {
    open({ params }) {
      const person = findPerson(decrypt(params.phone))
      if (!person || person.password !== decrypt(params.password)) return refuse('账号或密码错误')
      if (person.secondCode) {
        if (!params.verifyCode) return refuse('您的账号正在非常用手机登录', 10039)
        if (params.verifyCode !== person.secondCode) return refuse('验证码错误')
        delete person.secondCode
      }
      return signIn(person)
    },
  },
  // The phone operator confirms the phone's number. Here it is always that of the first sample user.
  '/appUser/app/uniLogin': {
    open: ({ params }) => (params.uniToken ? signIn(state.people[0]!) : refuse('一键登录失败')),
  },
  '/appUser/app/logout'({ user }) {
    user.accessToken = ''
    return ok()
  },
  '/appUserSdk/uploadLoginInfo': () => ok(),
  '/appUserSdk/logout': () => ok(),

  '/appUser/app/verifyPhone': isFree('phone', '该手机号已注册'),
  '/appUser/app/verifyEmail': isFree('email', '该邮箱已注册', 10000),
  '/sms/app/validate': { open: sendCode('phone') },
  '/sms/app/getEmailVerifyCode': { open: sendCode('email') },
  '/appUser/app/getEmailVerifyCode': sendCode('email'),
  '/sms/app/checkVerifyCode': {
    open: ({ params }) => refusedCode(params.phone, params.verifyCode) ?? ok(),
  },
  '/appUser/app/register': { open: register('phone') },
  '/appUser/app/emailRegister': { open: register('email') },
  '/appUser/app/appForgetPassword': { open: resetPassword('phone') },
  '/appUser/app/emailForgetPassword': { open: resetPassword('email') },

  '/appUser/app/updateById'({ user, params }) {
    if (params.nickname !== undefined) user.nickname = params.nickname
    if (params.sex !== undefined) user.gender = Number(params.sex) - user.verifyStatus
    if (params.imageBase64) user.appAvatar = keepPicture(params.imageBase64)
    if (params.isNearOpenDoorParam) user.isNearOpenDoorParam = Number(params.isNearOpenDoorParam)
    return ok()
  },
  '/appUser/app/changeOrBindPhone'({ user, params }) {
    const refused = refusedCode(params.phone, params.verifyCode)
    if (refused) return refused
    Object.assign(user, { phone: params.phone, accessToken: '' })
    return ok()
  },
  '/appUser/app/bindEmail'({ user, params }) {
    const refused = refusedCode(params.email, params.verifyCode)
    if (refused) return refused
    // Users who registered by e-mail sign in with it, so `phone` holds the address too.
    if (user.phone === user.email) user.phone = params.email!
    user.email = params.email!
    return ok()
  },
  '/appUser/app/changePassword'({ user, params }) {
    if (params.oldpwd !== user.password) return refuse('旧密码错误')
    Object.assign(user, { password: params.newpwd, accessToken: '' })
    return ok()
  },
  '/appUser/app/cancelAccount'({ user, params }) {
    const refused = refusedCode(user.phone, params.verifyCode)
    if (refused) return refused
    if (params.password !== user.password) return refuse('登录密码错误')
    // They stay listed in their rooms: otherwise, nobody could delete their keys from the locks.
    Object.assign(user, withoutAccount)
    return ok()
  },
  '/appUser/app/updateInfoById'({ user, params }) {
    const { reqID, realName, idCard, nation, sex } = params
    if (!reqID && !(realName && idCard)) return refuse('身份信息不完整')
    const typed = realName && { realName, idCard, nation, gender: Number(sex) - 1 }
    Object.assign(user, { verifyStatus: 1 }, typed)
    return ok()
  },
  // Of the devices that a Bluetooth scan has found, returns those inside a building.
  '/devDevice/app/getRoomInfo'({ params }) {
    const near = params.devSns?.split(',') ?? []
    const doors = state.doors.filter(({ devSn, doorName }) => near.includes(devSn) && /^\d+栋/.test(doorName))
    return ok(
      doors.map(({ devSn, doorName, devMac, appEkey }) => ({
        name: doorName,
        devSn,
        devMac: encrypt(devMac),
        appEkey: encrypt(appEkey),
      })),
    )
  },
}
