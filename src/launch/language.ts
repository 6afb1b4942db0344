import { $sdkUtil } from '@/common/sdkUtil'
import { setLocale } from '@/locale'
import { $editAppInfo, $getAppInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

const { languageDictionary, supportLanguageList, defaultLanguage } = uniEnvConfigParams

/** The locale key that a phone's language stands for; a language that the app doesn't know stays as it is. */
export function mapLanguage(language: string) {
  if (Object.hasOwn(languageDictionary, language)) return language
  const match = Object.entries(languageDictionary).find(([, short]) => language.includes(short))
  return match?.[0] ?? language
}

/** The same for the code that the maker's plug-in gives on Android, where only supported languages count. */
export function mapPluginLanguage(code: string) {
  const language = mapLanguage(code.toLowerCase().replace('_', '-'))
  return supportLanguageList.includes(language) ? language : defaultLanguage || 'zh-CN'
}

async function useLanguage(language: string) {
  $editAppInfo('language', language)
  await setLocale(language)
}

export const chooseLanguage = () => useLanguage(mapLanguage($getAppInfo().systemInfo?.language ?? 'zh-CN'))

export async function followPluginLanguage() {
  const answer = await $sdkUtil.getSystemLanguage()
  if (answer?.errorCode === 0 && answer.data?.language)
    await useLanguage(mapPluginLanguage(answer.data.language))
}
