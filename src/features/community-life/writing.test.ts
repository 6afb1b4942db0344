import { expect, test } from 'vitest'
import { noteHtml, noteText, escapeText } from './notes'
import { markWords, picturesOf, plainHtml } from './writing'

test('refused words are marked in the text but not in its tags, and the marks are not sent', () => {
  const html = 'ABC, a+b &amp; a<br><img src="/abc.png" alt="ab">xab'
  const text = document.createElement('div')
  text.innerHTML = html
  markWords(text, ['ab', 'abc', 'a+b', 'img', 'amp'])
  expect(text.innerHTML).toBe(
    '<mark>abc</mark>, <mark>a+b</mark> &amp; a<br><img src="/abc.png" alt="ab">xab',
  )
  markWords(text, ['ab'])
  expect(text.innerHTML).toBe(
    '<mark>ab</mark>c, a+b &amp; a<br><img src="/abc.png" alt="ab">x<mark>ab</mark>',
  )
  // Browsers keep the formatting of a word that the user retypes.
  text.querySelector('mark')!.innerHTML = '<font color="red">12\n3</font>'
  expect(plainHtml(text)).toBe(html.replace('AB', '12<br>3').replace('C', 'c'))
})

test('line breaks are kept, whichever markup the browser uses for them', () => {
  const text = document.createElement('div')
  text.innerHTML = 'a<div>b</div><div><br></div><div>c\nd<br>e</div>'
  expect(plainHtml(text)).toBe('a<br>b<br><br>c<br>d<br>e')
})

test('a note shows the text as typed, with links for phone numbers and web addresses', () => {
  const typed = 'a < b && "c" &amp; <b>\n13800000001，https://a.example/13800000002?x=1&y=2'
  const note = { content: escapeText(typed) }
  expect(noteText(note)).toBe(typed)
  const shown = document.createElement('div')
  shown.innerHTML = noteHtml(note)
  expect(shown.textContent).toBe(typed)
  expect(shown.querySelectorAll('br')).toHaveLength(1)
  expect(Array.from(shown.querySelectorAll('a'), (link) => link.getAttribute('href'))).toEqual([
    'tel:13800000001',
    'https://a.example/13800000002?x=1&y=2',
  ])
})

test('the app finds the addresses of the pictures in an HTML text', () => {
  const html = `src="/no.png" <img alt="1" SRC = '/a.png?x=1&amp;y=2'><img src=""><p><img src=/b.png></p>`
  expect(picturesOf(html)).toEqual(['/a.png?x=1&y=2', '/b.png'])
  expect(picturesOf()).toEqual([])
})
