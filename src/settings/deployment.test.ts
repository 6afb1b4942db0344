import { readFileSync } from 'node:fs'
import { expect, test } from 'vitest'
import { buildSettings } from './deployment'

const sample = JSON.parse(readFileSync('settings.sample.json', 'utf8'))
const build = (changes: object, environment: 'TEST' | 'PRODUCTION' = 'PRODUCTION') =>
  buildSettings(JSON.stringify({ ...sample, ...changes }), environment)

test('only the active environment’s values replace the general ones, and lists aren’t merged', () => {
  const environments = { TEST: { baseURL: 'http://10.0.0.9', supportLanguageList: ['en-US'] } }
  const settings = build({ environments }, 'TEST')
  expect(settings).toMatchObject({
    baseURL: 'http://10.0.0.9',
    supportLanguageList: ['en-US'],
    isDebug: true,
  })
  expect(build({ environments })).toMatchObject({ baseURL: '', defaultLanguage: 'zh-CN', isDebug: false })
})

test.each([
  { wxSecret: 'a-secret' },
  { TRTCSECRET: 'a-secret', callPassOperation: '/accCallRecord/app/getCallPass' },
])('the build leaves out a secret that the app doesn’t need: %j', (changes) =>
  expect(JSON.stringify(build(changes))).not.toContain('a-secret'),
)

test.each([
  [{ encryptedKey: 'too short' }, 'encryptedKey'],
  [{ appId: undefined, baseURL: 'http://a.example/' }, 'baseURL, appId'],
  [{ swiperImgList: 'a.png' }, 'swiperImgList'],
])('the build names every missing or wrong setting: %j', (changes, names) => {
  expect(() => build(changes)).toThrow(names)
})

test('the error for a file with invalid JSON doesn’t quote the file’s secrets', () => {
  expect(() => buildSettings('{ "appSecret": abc }', 'PRODUCTION')).toThrow(/^is not valid JSON$/)
})
