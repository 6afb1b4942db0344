import { inShell } from './shell'

/** The text that the user has copied last, empty for a picture. Fails where the phone doesn't hand it out. */
export async function readClipboard(): Promise<string> {
  // At once: Safari refuses what comes after a wait for the plug-in.
  if (!inShell) return navigator.clipboard.readText()
  const { Clipboard } = await import('@capacitor/clipboard')
  const { value, type } = await Clipboard.read()
  return type === 'text/plain' ? value : ''
}

/** Fails where the phone takes nothing from the app. */
export async function writeClipboard(text: string) {
  if (!inShell) return navigator.clipboard.writeText(text)
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
