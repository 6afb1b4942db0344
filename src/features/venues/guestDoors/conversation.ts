// One exchange with a door device that the phone is connected to.
import type { BluetoothConnection } from '@/platform/bluetooth'
import { $showLog } from '@/platform/log'
import { wait } from '@/platform/wait'
import { pieces, readReply } from './frames'

/** `errCode` 0 is success. */
export interface Result {
  errCode: number
  errMsg: string
}

const systemError = 10008

/** Turns an error of the phone's Bluetooth into a result; `errMsg` is used if the error has no text. */
export function phoneFailure(error: unknown, errMsg: string): Result {
  const { code, message } = error as { code?: string | number; message?: string }
  return { errCode: Number(code) || systemError, errMsg: message || errMsg }
}

/** How to cut a frame into writes, and how to read a reply: `undefined` if the value isn't one. */
export interface Protocol {
  split: (frame: Uint8Array) => Uint8Array[]
  parseReply: (value: Uint8Array, frame: Uint8Array) => Result | undefined
}

const doorProtocol: Protocol = {
  split: pieces,
  parseReply(value, frame) {
    const opened = readReply(value, frame)
    if (opened === undefined) return
    return opened ? { errCode: 0, errMsg: '开门成功' } : { errCode: 100, errMsg: 'ekey不正确，开门失败' }
  },
}

/** Sends the frame and returns the device's reply. It may never settle: the caller sets the time limit. */
export async function exchange(
  connection: BluetoothConnection,
  frame: Uint8Array,
  { split, parseReply } = doorProtocol,
): Promise<Result> {
  const { ended, characteristics, listen, write, read } = connection
  const door = characteristics.find(({ service }) => /0886|ffe0/i.test(service))?.service
  const find = (id: RegExp) =>
    characteristics.find(({ service, characteristic }) => service === door && id.test(characteristic))
  const replies = find(/878b/i)
  const commands = find(/878c/i)
  if (!replies || !commands) return { errCode: 10005, errMsg: 'getBLEDeviceCharacteristics fail' }

  return new Promise((resolve) => {
    void ended.then(() => resolve({ errCode: 15, errMsg: '设备没响应' }))
    let isSent = false
    const take = (value: Uint8Array) => {
      const result = isSent ? parseReply(value, frame) : undefined
      if (result) resolve(result)
    }
    const send = async () => {
      await wait(500)
      const parts = split(frame)
      for (const [at, part] of parts.entries()) {
        isSent = at === parts.length - 1
        await write(commands, part)
        await wait(250)
      }
    }
    listen(replies, take).catch((error: unknown) => $showLog('no notifications', String(error)))
    send().then(
      () => read(commands).then(take, () => {}),
      (error: unknown) => resolve(phoneFailure(error, 'writeBLECharacteristicValue fail')),
    )
  })
}
