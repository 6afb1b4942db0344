import { describe, expect, it } from 'vitest'

type Texts = Record<string, string | string[]>

const files = import.meta.glob<Texts>('./*.json', { import: 'default', eager: true })
const { './zh-CN.json': master, ...languages } = files as { './zh-CN.json': Texts } & typeof files
const masterKeys = Object.keys(master)

/** What a caller fills in or reads by position, so that a translation must keep it. */
const shape = (text: string | string[] | undefined) =>
  Array.isArray(text) ? `list of ${text.length}` : (text?.match(/\{\d+\}/g) ?? []).sort().join()

describe.each(Object.entries(languages))('%s', (_file, texts) => {
  const keys = Object.keys(texts)

  it('has the keys of zh-CN.json', () => {
    expect({
      lacking: masterKeys.filter((key) => !(key in texts)),
      tooMany: keys.filter((key) => !(key in master)),
    }).toEqual({ lacking: [], tooMany: [] })
  })

  it('has them in the same order', () => {
    const shared = masterKeys.filter((key) => key in texts)
    expect(keys.filter((key) => key in master)).toEqual(shared)
  })

  it('keeps lists and numbered places', () => {
    expect(keys.filter((key) => shape(texts[key]) !== shape(master[key]))).toEqual([])
  })
})
