// The contents of the text editor: its pictures, and the words that the server refuses.
import { dropExcessiveFormatting, isSvg } from '@/common/markup'
import { joinPhotos, type ChosenPicture } from '@/common/images'
import { request } from '@/request'
import { escapeText } from './notes'

/** The addresses of the pictures in an HTML text. SVG pictures are left out, as they may take minutes to draw. */
export const picturesOf = (html?: string | null) =>
  Array.from(
    new DOMParser().parseFromString(dropExcessiveFormatting(html ?? ''), 'text/html').querySelectorAll('img'),
    (picture) => picture.getAttribute('src') ?? '',
  ).filter((address) => address && !isSvg(address))

/** Uploads pictures, and returns their addresses. */
export const uploadPictures = (family: 'appActivity' | 'omCoupon', photos: readonly ChosenPicture[]) =>
  request<string[]>(
    `/${family}/app/uploadImage`,
    { imagesBase64: joinPhotos(photos, ',') },
    { method: 'POST' },
  )

function removeMarks(text: Element) {
  text.querySelectorAll('mark').forEach((mark) => mark.replaceWith(...mark.childNodes))
  text.normalize()
}

/**
 * Highlights these words in the text, but not in its markup. Upper and lower case don't matter, and the word takes the
 * server's spelling. If one word contains another, only the longer one is highlighted.
 */
export function markWords(text: Element, words: readonly string[]) {
  removeMarks(text)
  const whole = words.filter((word) => word && !words.some((other) => other !== word && other.includes(word)))
  if (!whole.length) return
  const pattern = whole.map((word) => word.replace(/[.*+?^${}()|[\]\\]/g, '\\$&')).join('|')
  const spelling = (found: string) =>
    whole.find((word) => word.toLowerCase() === found.toLowerCase()) ?? found

  const pieces = text.ownerDocument.createTreeWalker(text, NodeFilter.SHOW_TEXT)
  const found: Text[] = []
  while (pieces.nextNode()) found.push(pieces.currentNode as Text)
  for (const piece of found) {
    const parts = piece.data.split(new RegExp(`(${pattern})`, 'i'))
    if (parts.length === 1) continue
    piece.replaceWith(
      ...parts.map((part, at) => {
        if (at % 2 === 0) return part
        const mark = text.ownerDocument.createElement('mark')
        mark.textContent = spelling(part)
        return mark
      }),
    )
  }
}

/** The text with its line breaks and pictures, but without the formatting that browsers add. */
export const plainHtml = (node: Node): string =>
  Array.from(node.childNodes, (child) => {
    if (child instanceof Text) return escapeText(child.data).replaceAll('\n', '<br>')
    if (child instanceof HTMLBRElement || child instanceof HTMLImageElement) return child.outerHTML
    const html = plainHtml(child)
    // Some keyboards insert several lines at once. Each becomes a `<div>`, and an empty one contains a `<br>`.
    return child instanceof HTMLDivElement
      ? (child.previousSibling ? '<br>' : '') + html.replace(/<br>$/, '')
      : html
  }).join('')
