// Simulates the lock of a room in a browser. Tests and the browser's console control it:
//
//   simulatedLock.reply(0x11, 1000, 0)    the answers to the next commands of this number; 0 is success
//
// All other commands succeed.
import { wait } from './wait'

const texts: Record<number, string> = { 0: 'ok', 15: '设备没响应，请重试', 1000: '未读取到身份证信息' }

export const simulatedLock = {
  delay: 500,
  replies: new Map<number, number[]>(),

  reply(command: number, ...codes: number[]) {
    this.replies.set(command, codes)
  },

  async answer(frame: Uint8Array) {
    await wait(this.delay)
    const errCode = this.replies.get(frame[1]!)?.shift() ?? 0
    return { errCode, errMsg: texts[errCode] ?? '身份证与预订人不符' }
  },
}
Object.assign(globalThis, { simulatedLock })
