/** Display names by locale key. */
export type NameByLocale = Readonly<Record<string, string>>

const locales = 'zh-CN en-US es-ES de-DE fr-FR pt-PT ru-RU zh-TW th-TH el-GR it-IT'.split(' ')
const everywhere = (name: string): NameByLocale => Object.fromEntries(locales.map((locale) => [locale, name]))

/**
 * Brand and company names, by the settings `appName` and `company`. In a language without a name, users see the setting
 * `showAppName`.
 */
export const brands: Readonly<Record<string, NameByLocale>> = {
  hestrel: everywhere('Hestrel'),
  peldrin: everywhere('Peldrin'),
}
