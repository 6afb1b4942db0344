// Texts with markup that somebody has written.

const names = 'b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u'
const attributes = '(?:\\s+[\\w-]+="[^"<>]*")*\\s*'
const marks = new RegExp(`<(/?)(?:${names})(?=[\\s/>])`, 'gi')
/** Those that end before a paragraph could begin. */
const ended = new RegExp(`<(${names})${attributes}>[^<]*(?:</?(?:span|br)${attributes}/?>[^<]*)*</\\1>`, 'gi')

/**
 * Of each mark that stays open a browser makes a copy in every paragraph: a text of some pages could hold up the phone for
 * minutes.
 */
export const boundedMarkup = (html: string) =>
  (html.replace(ended, '').match(marks)?.length ?? 0) * html.split('<').length > 500_000
    ? html.replace(marks, '<$1span')
    : html

/** A picture that is drawn from commands may take minutes for it. */
export const isDrawing = (address: string) => /^data:image\/svg|\.svg([?#]|$)/i.test(address.trim())

/** Text with markup as plain text, without the blanks that indent its paragraphs. */
export const plainText = (html?: string | null) =>
  new DOMParser()
    .parseFromString(boundedMarkup(html ?? ''), 'text/html')
    .body.textContent.replaceAll('\u00a0', '')
