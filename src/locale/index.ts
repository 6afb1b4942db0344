// The app's texts by key. Only the current language is loaded.
import { shallowRef } from 'vue'
import { setDocumentLanguage } from '@/platform/app'
import { $showErrorLog } from '@/platform/log'
import { uniEnvConfigParams } from '@/settings'

type Texts = Record<string, string | string[]>

const files = import.meta.glob<Texts>('./texts/*.json', { import: 'default' })

/** Locale keys that use the texts of another key. */
const aliases: Record<string, string> = {
  'zh-HK': 'zh-TW',
  iw: 'he',
  'he-cn': 'he',
  'he-IL': 'he',
  'tr-tr': 'tr-cn',
}

const current = shallowRef({ locale: 'zh-CN', texts: {} as Texts })

const fileOf = (locale: string) => files[`./texts/${aliases[locale] ?? locale}.json`]

/** Switches the language. If there are no texts for it, the default language is used. */
export async function setLocale(language: string) {
  const locale = fileOf(language) ? language : uniEnvConfigParams.defaultLanguage
  try {
    const texts = await fileOf(locale)!()
    current.value = { locale, texts }
    setDocumentLanguage(locale)
  } catch (error) {
    $showErrorLog('texts not loaded', error)
  }
}

/** The language of the texts that the user sees. */
export const currentLocale = () => current.value.locale

/** Looks up a key. "mine.nickname" is a text for one page; languages without it use the general `nickname`. */
function entry(key: string, hasFallback: boolean) {
  const { locale, texts } = current.value
  const [, general] = key.split('.')
  if (!general || texts[key]) return texts[key]
  if (hasFallback && locale === 'zh-CN') return
  return texts[general.replaceAll('-', '_')]
}

/**
 * The text for `key` in the current language; if there is none, the caller's Chinese text or else the key itself. A
 * list in place of the Chinese text fills the placeholders {0}, {1} …, or is appended if the text has none.
 */
export function $t(key: string, fallback?: string | readonly (string | number)[]): string {
  const found = entry(key, typeof fallback === 'string')
  const text = typeof found === 'string' ? found : ''
  if (typeof fallback !== 'object') return text || (fallback ?? (found === '' ? '' : key))
  const template = text || key
  if (!template.includes('{0}')) return [template, ...fallback].join(' ')
  return template.replace(/\{(\d+)\}/g, (place, at: string) => String(fallback[Number(at)] ?? place))
}
