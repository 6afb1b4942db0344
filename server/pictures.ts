// Simple drawings in place of the pictures on the file server.

const colours = ['#07c160', '#2f80ed', '#f2994a', '#9b51e0', '#eb5757', '#219ea6']
const colourOf = (text: string) =>
  colours[[...text].reduce((sum, letter) => sum + letter.codePointAt(0)!, 0) % colours.length]!
const escape = (text: string) => text.replace(/[<>&"]/g, (letter) => `&#${letter.codePointAt(0)};`)

const avatar = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96"><rect width="96" height="96" fill="#dfe3ea"/>
<circle cx="48" cy="38" r="17" fill="#fff"/><path d="M14 96c0-22 15-34 34-34s34 12 34 34" fill="#fff"/></svg>`

const banner = (title: string, line: string, colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 690 300"><rect width="690" height="300" fill="${colour}"/>
<g fill="#fff" opacity=".16"><circle cx="610" cy="40" r="120"/><path d="M400 300V150l60-40 60 40v150zm135 0V190l50-30 50 30v110z"/></g>
<g fill="#fff" font-family="sans-serif"><text x="44" y="140" font-size="46" font-weight="600">${title}</text><text x="44" y="196" font-size="28" opacity=".9">${line}</text></g></svg>`

const parcel = (title: string, colour: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 160 160"><rect width="160" height="160" fill="${colour}" opacity=".14"/>
<path d="M44 62h72l-8 66H52z" fill="${colour}" opacity=".85"/><path d="M60 62c0-30 40-30 40 0" fill="none" stroke="${colour}" stroke-width="6"/>
<text x="80" y="108" fill="#fff" font-family="sans-serif" font-size="28" text-anchor="middle">${title}</text></svg>`

/** A map tile: streets around a block with houses or a park. */
function mapTile(x: number, y: number) {
  const isPark = (x * 7 + y * 13) % 5 === 0
  const houses = [0, 1, 2, 3].map(
    (at) =>
      `<rect x="${44 + (at % 2) * 92}" y="${44 + (at >> 1) * 92}" width="${60 + ((x + at) % 3) * 8}" height="62"/>`,
  )
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 256 256"><rect width="256" height="256" fill="#fff"/>
<rect x="14" y="14" width="228" height="228" rx="6" fill="${isPark ? '#cfe8cf' : '#eef0f2'}"/><g fill="#dcdfe4">${isPark ? '' : houses.join('')}</g></svg>`
}

const titles: Record<string, string> = {
  'smart-home': '智能家居',
  'smart-devices': 'AI智能设备',
  'apply-scenario': '应用场景',
  payment: '生活缴费',
}

/** Draws the picture for a path of the file server. The query may contain its text. */
export function drawPicture({ pathname, searchParams }: URL) {
  if (!/^\/app\/[\w/-]+\.(png|jpg)$/.test(pathname)) return
  const name = pathname.split('/').at(-1)!.slice(0, -4)
  const title = escape(searchParams.get('title') ?? titles[name] ?? '')
  const colour = colourOf(title || pathname)
  const tile = /^\/app\/map\/\d+\/(\d+)\/(\d+)\.png$/.exec(pathname)
  const drawing = tile
    ? mapTile(Number(tile[1]), Number(tile[2]))
    : /avatar|call\/tx/.test(pathname)
      ? avatar
      : pathname.includes('goods')
        ? parcel(title, colour)
        : banner(title, escape(searchParams.get('line') ?? ''), colour)
  return new Response(drawing, { headers: { 'content-type': 'image/svg+xml' } })
}
