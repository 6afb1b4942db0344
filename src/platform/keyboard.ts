// Keyboard focus and autocompletion.

/** Remembers the pressed button. The returned function gives the focus back to it, unless another element has it. */
export function rememberFocus() {
  const { activeElement: pressed } = document
  if (!(pressed instanceof HTMLButtonElement)) return () => {}
  const { ownerDocument: page } = pressed
  return () => {
    if (page.activeElement === page.body) pressed.focus({ preventScroll: true })
  }
}

/** Stops browsers from showing the next user what the previous one has typed, unless a field asks for that. */
export const disableAutocomplete = () =>
  addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLInputElement) target.autocomplete ||= 'off'
  })
