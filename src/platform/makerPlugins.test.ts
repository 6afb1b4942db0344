import { expect, test, vi } from 'vitest'
import { bluetoothPlugin } from './makerPlugins'

vi.mock('./shell', () => ({ inShell: true, simulatesPhone: false, phoneSystem: 'android' }))

type Callback = (answer: unknown) => void
const device = { devSn: '1' }

/** The shell's plug-ins: a method answers through its promise or through the callback. */
vi.stubGlobal('Capacitor', {
  Plugins: {
    'Varnock-Bluetooth-Plugin': {
      getDeviceConfig: async (options: { arguments: unknown[] }) => ({
        errorCode: 0,
        data: options.arguments,
      }),
      getDeviceSignal: async () => '{"errorCode":0,"data":{"signal":7}}',
      getDevReaderMode: async () => '{"errorCode":0,"data":{',
      blueToothOpenDoor: async () => undefined,
      rebootDevice: () => Promise.reject(new Error('gone')),
      upgradeDevice(_: unknown, callback: Callback) {
        for (const errorCode of [2, 2, 0]) callback({ errorCode })
        return 'id of the call'
      },
    },
  },
})

test('the app passes arguments to the shell’s plug-ins and reads all their answers', async () => {
  expect(await bluetoothPlugin.ask('getDeviceConfig', [device])).toEqual({ errorCode: 0, data: [device] })
  expect((await bluetoothPlugin.ask('getDeviceSignal', [device]))?.data).toEqual({ signal: 7 })
  const codes: number[] = []
  await bluetoothPlugin.follow('upgradeDevice', [device, ''], ({ errorCode }) => {
    codes.push(errorCode)
    return errorCode === 0
  })
  expect(codes).toEqual([2, 2, 0])
})

test('a failed plug-in call, or an answer without a code, doesn’t count as a success', async () => {
  expect((await bluetoothPlugin.ask('blueToothOpenDoor', [device]))?.errorCode).toBe(-10000)
  expect((await bluetoothPlugin.ask('getDevReaderMode', [device]))?.errorCode).toBe(-10000)
  expect((await bluetoothPlugin.ask('rebootDevice', [device]))?.errorCode).toBe(-10000)
  expect(await bluetoothPlugin.ask('cleanCard', [device])).toBeUndefined()
})
