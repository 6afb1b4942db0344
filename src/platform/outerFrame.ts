// The app inside another site's page.

/**
 * That page could lay its own pictures over a door's button. There the app doesn't start, but offers a tab of its own. True
 * where it does so.
 */
export function leavesOuterFrame() {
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
