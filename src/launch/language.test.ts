import { expect, test, vi } from 'vitest'
import { isAcceptedPhone } from '@/common/validation'
import { currentLocale, setLocale } from '@/locale'
import { uniEnvConfigParams } from '@/settings'
import { $getAppInfo } from '@/records'
import { mapLanguage, mapLanguageFromPlugin, setLanguageFromPhone } from './language'

test.each([
  ['zh-CN', 'zh-CN'],
  ['he-IL', 'he-IL'],
  ['zh-Hant-TW', 'zh-CN'],
  ['zh-Hans-HK', 'zh-CN'],
  ['en-GB', 'en-US'],
  ['ko-KR', 'ko-KR'],
])('the phone’s language %s becomes %s', (system, language) => expect(mapLanguage(system)).toBe(language))

test.each([
  ['zh_TW', 'zh-CN'],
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

test.each([
  ['zh-TW', 'zh-CN', 'zh-TW', true],
  ['zh-Hans-HK', 'zh-CN', 'zh-CN', false],
  ['en-GB', 'en-US', 'en-US', true],
])(
  'a phone in %s offers what the app has in %s, with texts in %s, and takes foreign numbers: %s',
  async (system, language, texts, takesForeign) => {
    vi.spyOn(navigator, 'language', 'get').mockReturnValue(system)
    await setLanguageFromPhone()
    expect([$getAppInfo().language, currentLocale()]).toEqual([language, texts])
    expect(isAcceptedPhone('91234567')).toBe(takesForeign)
  },
)

test.each(uniEnvConfigParams.supportLanguageList)('there are texts for %s', async (language) => {
  await setLocale(language)
  expect(currentLocale()).toBe(language)
})
