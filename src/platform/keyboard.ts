// Where the keyboard is, and what becomes of what is typed.

/** Remembers the pressed button. What it gives leads the keyboard back there, if nothing has it any more. */
export function holdKeyboard() {
  const { activeElement: pressed } = document
  if (!(pressed instanceof HTMLButtonElement)) return () => {}
  const { ownerDocument: page } = pressed
  return () => {
    if (page.activeElement === page.body) pressed.focus({ preventScroll: true })
  }
}

/** A browser offers the next user what the one before has typed, but for fields that ask for that. */
export const forgetTyping = () =>
  addEventListener('focusin', ({ target }) => {
    if (target instanceof HTMLInputElement) target.autocomplete ||= 'off'
  })
