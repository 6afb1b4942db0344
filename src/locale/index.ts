// Texts by key in the language in use. Only that language is loaded.
import { shallowRef } from 'vue'
import { setDocumentLanguage } from '@/platform/app'
import { $showErrorLog } from '@/platform/log'
import { uniEnvConfigParams } from '@/settings'

type Texts = Record<string, string | string[]>

const files = import.meta.glob<Texts>('./texts/*.json', { import: 'default' })

/** Locale keys that name a language whose texts stand under another key. */
const shared: Record<string, string> = {
  'zh-HK': 'zh-TW',
  iw: 'he',
  he_cn: 'he',
  'he-IL': 'he',
  'tr-tr': 'tr-cn',
}

const current = shallowRef({ locale: 'zh-CN', texts: {} as Texts })
let wanted = ''

const fileOf = (locale: string) => files[`./texts/${shared[locale] ?? locale}.json`]

/** Switches the language. One without texts of its own shows the default language's. */
export async function setLocale(language: string) {
  wanted = language
  const locale = fileOf(language) ? language : uniEnvConfigParams.defaultLanguage
  try {
    const texts = await fileOf(locale)!()
    if (wanted !== language) return
    current.value = { locale, texts }
    setDocumentLanguage(locale)
  } catch (error) {
    $showErrorLog('texts not loaded', error)
  }
}

/** The language that the user reads. */
export const currentLocale = () => current.value.locale

/**
 * The entry of `key`. A key with a point names a member of a section ("mine.nickname"): few languages keep
 * sections, the others answer with the entry of the member's own name.
 */
function entry(key: string, hasFallback: boolean) {
  const { locale, texts } = current.value
  const [, member] = key.split('.')
  if (!member || texts[key]) return texts[key]
  if (hasFallback && locale === 'zh-CN') return
  return texts[member.replaceAll('-', '_')]
}

/**
 * The text of `key` in the current language; where it has none, the Chinese text that the caller brings, else
 * the key itself. A list in place of that text fills the places {0}, {1} … or, in a text without any, follows it.
 */
export function $t(key: string, fallback?: string | readonly (string | number)[]): string {
  const found = entry(key, typeof fallback === 'string')
  const text = typeof found === 'string' ? found : ''
  if (typeof fallback !== 'object') return text || (fallback ?? (found === '' ? '' : key))
  const places = text || key
  if (!places.includes('{0}')) return [places, ...fallback].join(' ')
  return places.replace(/\{(\d+)\}/g, (place, at: string) => String(fallback[Number(at)] ?? place))
}
