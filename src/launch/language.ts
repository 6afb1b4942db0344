import { $sdkUtil } from '@/common/sdkUtil'
import { setLocale } from '@/locale'
import { inShell, phoneSystem } from '@/platform/shell'
import { isTraditionalChinese, phoneLanguage } from '@/platform/system'
import { $editAppInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

const { languageDictionary, supportLanguageList, defaultLanguage } = uniEnvConfigParams

/** The locale key for a phone's language. A language that the app doesn't know stays as it is. */
export function mapLanguage(language: string) {
  if (Object.hasOwn(languageDictionary, language)) return language
  const match = Object.entries(languageDictionary).find(([, short]) => language.includes(short))
  return match?.[0] ?? language
}

/** Like `mapLanguage`, for the code from the maker's Android plug-in. An unsupported language becomes the default. */
export function mapLanguageFromPlugin(code: string) {
  const language = mapLanguage(code.toLowerCase().replace('_', '-'))
  return supportLanguageList.includes(language) ? language : defaultLanguage || 'zh-CN'
}

/** On Android, the maker's plug-in reports the language most reliably. */
export async function setLanguageFromPhone() {
  const answer = inShell && phoneSystem === 'android' ? await $sdkUtil.getSystemLanguage() : undefined
  const code = answer?.errorCode === 0 && answer.data?.language
  const language = code ? mapLanguageFromPlugin(code) : mapLanguage(phoneLanguage())
  // Users of traditional Chinese get all that the app has in Chinese. "zh-TW" in the record would hide some of it.
  const isTraditional = isTraditionalChinese(code || phoneLanguage())
  $editAppInfo('language', isTraditional ? 'zh-CN' : language)
  await setLocale(isTraditional ? 'zh-TW' : language)
}
