import { expect, test } from 'vitest'
import { currentLocale, setLocale } from '@/locale'
import { uniEnvConfigParams } from '@/settings'
import { mapLanguage, mapLanguageFromPlugin } from './language'

test.each([
  ['zh-CN', 'zh-CN'],
  ['he-IL', 'he-IL'],
  ['zh-Hant-TW', 'zh-TW'],
  ['zh-Hans-HK', 'zh-CN'],
  ['en-GB', 'en-US'],
  ['ko-KR', 'ko-KR'],
])('the phone’s language %s becomes %s', (system, language) => expect(mapLanguage(system)).toBe(language))

test.each([
  ['zh_TW', 'zh-TW'],
  ['zh_CN_#Hans', 'zh-CN'],
  ['he_IL', 'he'],
  ['he_CN', 'he-cn'],
  ['iw_IL', 'iw'],
  ['tr_TR', 'tr-tr'],
  ['de_DE', 'de-DE'],
  ['pt_BR', 'pt-PT'],
  ['ko_KR', 'zh-CN'],
])('the plug-in’s language %s becomes %s', (code, language) =>
  expect(mapLanguageFromPlugin(code)).toBe(language),
)

test.each(uniEnvConfigParams.supportLanguageList)('there are texts for %s', async (language) => {
  await setLocale(language)
  expect(currentLocale()).toBe(language)
})
