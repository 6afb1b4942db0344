/** What the user has copied last. Fails where the phone doesn't hand it out. */
export async function readClipboard(): Promise<string> {
  const { Clipboard } = await import('@capacitor/clipboard')
  return (await Clipboard.read()).value
}

/** Fails where the phone takes nothing from the app. */
export async function writeClipboard(text: string) {
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
