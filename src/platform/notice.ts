import './notice.css'

/**
 * Shows a card at the top of the screen that explains why the phone is about to ask for a permission. Returns a
 * function that removes the card.
 */
export function showPermissionNotice(title: string, text: string) {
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
  // The phone's question blocks all touches: a touch means that it is gone, perhaps unanswered.
  window.addEventListener('pointerdown', hide, { capture: true, once: true })
  return hide
}
