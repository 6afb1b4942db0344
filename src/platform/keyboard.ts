// Where the keyboard is.

/** Remembers the pressed button. What it gives leads the keyboard back there, if nothing has it any more. */
export function holdKeyboard() {
  const pressed = document.activeElement
  return () => {
    const isLost = document.activeElement === document.body
    if (isLost && pressed instanceof HTMLButtonElement) pressed.focus({ preventScroll: true })
  }
}
