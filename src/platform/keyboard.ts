// Where the keyboard is.

/** Remembers the pressed button. What it gives leads the keyboard back there, if nothing has it any more. */
export function holdKeyboard() {
  const { activeElement: pressed } = document
  if (!(pressed instanceof HTMLButtonElement)) return () => {}
  const { ownerDocument: page } = pressed
  return () => {
    if (page.activeElement === page.body) pressed.focus({ preventScroll: true })
  }
}
