// Protects the app from clickjacking inside another site's page.

/**
 * The other page could cover a door's button with its own pictures. So the app doesn't start there, but shows a link
 * that opens it in a tab of its own. Returns true in that case.
 */
export function blockIfFramed() {
  try {
    for (let page: Window = window; page !== page.parent; page = page.parent) void page.parent.document
    return false
  } catch {
    const way = document.createElement('a')
    Object.assign(way, {
      href: location.href,
      target: '_blank',
      rel: 'noopener',
      textContent: document.title,
    })
    document.getElementById('app')!.replaceChildren(way)
    return true
  }
}
