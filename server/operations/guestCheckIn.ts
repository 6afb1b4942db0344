// Guests who have booked a room online. They have no account and must prove their identity.
import { findDoor } from '../households.ts'
import { ok, refuse, type Handlers } from '../reply.ts'
import { createStore } from '../state.ts'

const stay = {
  gender: 0,
  communityId: '203',
  roomId: '506',
  roomName: '南楼301',
  checkInStatus: 0,
  accStartdatetime: '2026-01-01 14:00:00',
  accEnddatetime: '2099-12-31 12:00:00',
}

/** The simulated chat app offers both phone numbers. */
const store = createStore(() => ({
  guests: [
    { ...stay, id: '000009A1', phone: '13900000103', name: '吴建国', certNo: '440300199205060031' },
    {
      ...stay,
      id: '000009A2',
      phone: '13900000105',
      name: '何静',
      certNo: '44030019950712004X',
      gender: 1,
      checkInStatus: 1,
    },
  ],
}))

const lock = {
  miniEkey: 'AC0217000102030405060708090A0B0C0D0E0F12345678',
  platDeviceStock: { devMac: 'D1900000001', devKey: '000102030405060708090A0B0C0D0E0F' },
}

export const guestCheckIn: Handlers = {
  // Only the server can decrypt the chat app's data.
  '/appUser/app/wxMiniGetPhone': {
    open: ({ params }) =>
      params.encryptedData ? ok(params.encryptedData.replace('sample-', '')) : refuse('手机号获取失败'),
  },
  '/persEmpHousehold/app/getByPhoneAndDevSn': {
    open({ params }) {
      const guest = store.guests.find(({ phone }) => phone === params.phone)
      if (!guest || findDoor(params.devSn)?.roomId !== guest.roomId) return refuse('没有找到您在该房间的预订')
      const { phone: _, ...persEmp } = guest
      return ok({
        persEmp: {
          ...persEmp,
          certNoEncode: guest.certNo
            .padEnd(64, '0')
            .replace(/./g, (letter) => `3${letter === 'X' ? 'A' : letter}`),
        },
        devDevice: lock,
      })
    },
  },
  '/persEmpHousehold/app/verifyIdCardPhoto': {
    open({ params }) {
      const guest = store.guests.find(
        ({ certNo, name }) => certNo === params.idCard && name === params.realName,
      )
      if (!guest || !params.faceCaptureImage) return refuse('人脸与证件不符，请重新拍摄')
      guest.checkInStatus = 1
      return ok()
    },
  },
  '/varnock/lock_temppwd': {
    open({ json }) {
      const { dev_sn, phone, start_date, end_date } = (json ?? {}) as Record<string, string>
      const isKnown = findDoor(dev_sn)?.roomId && phone && start_date && end_date
      return (isKnown ? { ret: 0, temp_pwd: '48203917', msg: 'ok' } : { ret: 1, msg: '门锁不存在' }) as never
    },
  },
}
