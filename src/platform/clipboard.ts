/** The text that the user has copied last, empty for a picture. Fails where the phone doesn't hand it out. */
export async function readClipboard(): Promise<string> {
  const { Clipboard } = await import('@capacitor/clipboard')
  const { value, type } = await Clipboard.read()
  return type === 'text/plain' ? value : ''
}

/** Fails where the phone takes nothing from the app. */
export async function writeClipboard(text: string) {
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
