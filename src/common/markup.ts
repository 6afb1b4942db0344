// Handles texts with HTML markup that people have written.

const tagNames = 'b|big|code|em|font|i|nobr|s|small|strike|strong|tt|u'
const attributes = '(?:\\s+[\\w-]+="[^"<>]*")*\\s*'
const formattingTags = new RegExp(`<(/?)(?:${tagNames})(?=[\\s/>])`, 'gi')
/** Tags that are closed before a paragraph can begin. */
const closedTags = new RegExp(
  `<(${tagNames})${attributes}>[^<]*(?:</?(?:span|br)${attributes}/?>[^<]*)*</\\1>`,
  'gi',
)

/**
 * Browsers copy each formatting tag that stays open into every following paragraph: a text of a few pages could block
 * the phone for minutes. If there are too many, replaces them by `<span>`, which isn't copied.
 */
export const dropExcessiveFormatting = (html: string) =>
  (html.replace(closedTags, '').match(formattingTags)?.length ?? 0) * html.split('<').length > 500_000
    ? html.replace(formattingTags, '<$1span')
    : html

/** Whether an address is an SVG picture, which may take minutes to draw. */
export const isSvg = (address: string) => /^data:\s*image\/svg|\.svg([?#]|$)/i.test(address.trim())

/** Converts HTML to plain text, without the spaces that indent its paragraphs. */
export const plainText = (html?: string | null) =>
  new DOMParser()
    .parseFromString(dropExcessiveFormatting(html ?? ''), 'text/html')
    .body.textContent.replaceAll('\u00a0', '')
