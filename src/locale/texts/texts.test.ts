import { describe, expect, it } from 'vitest'

type Texts = Record<string, string | string[]>

const files = import.meta.glob<Texts>('./*.json', { import: 'default', eager: true })
const { './zh-CN.json': master, ...languages } = files as { './zh-CN.json': Texts } & typeof files
const masterKeys = Object.keys(master)

/** The placeholders or the length of a list. Callers rely on them, so translations must keep them. */
const shape = (text: string | string[] | undefined) =>
  Array.isArray(text) ? `list of ${text.length}` : (text?.match(/\{\d+\}/g) ?? []).sort().join()

/** A text for one page, such as "mine.nickname", must differ from the general `nickname`, or it isn't needed. */
const isForOnePage = (key: string, texts: Texts) => {
  const [, general] = key.split('.')
  return !!general && texts[key] !== texts[general.replaceAll('-', '_')]
}

describe.each(Object.entries(languages))('%s', (_file, texts) => {
  const keys = Object.keys(texts)

  it('has the keys of zh-CN.json', () => {
    expect({
      lacking: masterKeys.filter((key) => !(key in texts)),
      tooMany: keys.filter((key) => !(key in master) && !isForOnePage(key, texts)),
    }).toEqual({ lacking: [], tooMany: [] })
  })

  it('has the keys in the order of zh-CN.json', () => {
    const shared = masterKeys.filter((key) => key in texts)
    expect(keys.filter((key) => key in master)).toEqual(shared)
  })

  it('keeps the length of every list, and all of a text’s placeholders or none', () => {
    const isKept = (key: string) =>
      shape(texts[key]) === shape(master[key]) || (!Array.isArray(master[key]) && shape(texts[key]) === '')
    expect(masterKeys.filter((key) => !isKept(key))).toEqual([])
  })
})
