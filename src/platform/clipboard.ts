import { inShell } from './shell'

/** The text that the user has copied last; empty if that was a picture. Throws if the phone denies access. */
export async function readClipboard(): Promise<string> {
  // No `await` before this: Safari allows reading only right after a tap.
  if (!inShell) return navigator.clipboard.readText()
  const { Clipboard } = await import('@capacitor/clipboard')
  const { value, type } = await Clipboard.read()
  return type === 'text/plain' ? value : ''
}

/** Throws if the phone denies access. */
export async function writeClipboard(text: string) {
  if (!inShell) return navigator.clipboard.writeText(text)
  const { Clipboard } = await import('@capacitor/clipboard')
  await Clipboard.write({ string: text })
}
