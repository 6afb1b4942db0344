import { expect, test } from 'vitest'
import { dropExcessiveFormatting, plainText } from './markup'

test.each([
  ['<p>&nbsp;&nbsp;明日<b>停水</b></p>', '明日停水'],
  ['A&amp;B', 'A&B'],
  [null, ''],
])('reads the plain text of %s', (html, text) => expect(plainText(html)).toBe(text))

test('removes unclosed formatting tags from a very long text, but not from a short one', () => {
  const marks = (count: number) => Array.from({ length: count }, (_, at) => `<b class=${at}>`).join('')
  expect(dropExcessiveFormatting(marks(1000) + '<p>x'.repeat(6000))).not.toContain('<b')
  expect(dropExcessiveFormatting(marks(10) + '<p>x'.repeat(600))).toContain('<b')
})

test('a long table keeps its bold column', () => {
  const row = '<tr><td><p><b class="fee"><span lang="zh">1</span></b></p></td><td><p>2</p></td></tr>'
  const table = `<table>${row.repeat(500)}</table>`
  expect(dropExcessiveFormatting(table) === table).toBe(true)
  // These tags only look closed: `</b>` is part of an attribute.
  const open = Array.from({ length: 1000 }, (_, at) => `<b id=${at}" title="></b>">`).join('')
  expect(dropExcessiveFormatting(open + '<p>x'.repeat(6000))).not.toContain('<b')
})
