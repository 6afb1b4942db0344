import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import '@/common/sdkUtil/deviceData'
import { end } from '@/test/phone'
import { simulatedDoors } from '@/platform/simulatedDoors'
import { isVersion, trustedPackageAddress, sendPackage, type Firmware } from './firmware'

const firmware = (differences: Partial<Firmware>): Firmware => ({
  id: 1,
  versionNum: 'V2.7.0',
  packagePath: '',
  blueUpgradeMethod: 0,
  ...differences,
})

test.each([
  ['V2.1.0', '2.1.0', true],
  ['V2.1.0', 'V2.1.0', true],
  ['2.1.0', 'V2.1.0', false],
  ['V2.1.0', undefined, false],
])('firmware %s counts as installed on a device that reports %s: %s', (versionNum, reported, runs) =>
  expect(isVersion(firmware({ versionNum }), reported)).toBe(runs),
)

test.each([
  ['https://files.example/a/fw.bin', true],
  [`${location.origin}/uploads/fw.bin`, true],
  ['http://files.example/a/fw.bin', false],
  ['file:///fw.bin', false],
  ['fw.bin', false],
])('the app downloads a firmware package from %s: %s', (packagePath, isLoaded) =>
  expect(trustedPackageAddress(firmware({ packagePath }))).toBe(isLoaded ? packagePath : undefined),
)

const at = (progress: number) => ({ errorCode: 2, data: { progress } })
const lost = -2

beforeEach(() => {
  vi.useFakeTimers()
  simulatedDoors.reset()
})
afterEach(() => vi.useRealTimers())

test.each([
  ['succeeds', [[at(50), at(100), 0]], true, 1],
  [
    'is repeated if the connection breaks',
    [
      [at(40), lost],
      [at(100), 0],
    ],
    true,
    2,
  ],
  [
    'fails if the connection breaks twice',
    [
      [at(40), lost],
      [at(60), lost],
    ],
    false,
    2,
  ],
  ['is not repeated if the connection breaks at the end', [[at(99), lost]], false, 1],
  ['fails if the device refuses it', [[-9]], false, 1],
])('a firmware transfer %s', async (_, answers, isSent, times) => {
  let calls = 0
  simulatedDoors.onCall = () => void calls++
  for (const reply of answers) simulatedDoors.reply('upgradeDevice', ...reply)
  const transfer = { progress: 0, message: '', isRetry: false }
  expect(await end(sendPackage({ deviceId: 1, devSn: '1700000001' }, 'fw.bin', transfer))).toBe(isSent)
  expect(calls).toBe(times)
})
