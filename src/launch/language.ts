import { $editAppInfo, $getAppInfo } from '@/records'
import { uniEnvConfigParams } from '@/settings'

/** The locale key that a phone's language stands for; a language that the app doesn't know stays as it is. */
export function mapLanguage(language: string) {
  const { languageDictionary } = uniEnvConfigParams
  if (Object.hasOwn(languageDictionary, language)) return language
  const match = Object.entries(languageDictionary).find(([, short]) => language.includes(short))
  return match?.[0] ?? language
}

export function chooseLanguage() {
  const language = mapLanguage($getAppInfo().systemInfo?.language ?? 'zh-CN')
  $editAppInfo('language', language)
  return language
}
