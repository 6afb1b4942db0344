import './notice.css'

/** A card at the top of the screen that tells why the phone is about to ask something. Returns what takes it away. */
export function showNotice(title: string, text: string) {
  const card = document.createElement('div')
  const heading = document.createElement('strong')
  heading.textContent = title
  card.append(heading, text)
  card.className = 'phone-notice'
  card.role = 'status'
  card.popover = 'manual'
  document.body.append(card)
  card.showPopover?.()
  const hide = () => card.remove()
  // The phone's question lets no touch through: it has gone, perhaps without an answer.
  window.addEventListener('pointerdown', hide, { capture: true, once: true })
  return hide
}
