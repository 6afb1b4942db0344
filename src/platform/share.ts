// The phone's own sheet for sharing, where the user chooses with whom.

export interface Shared {
  title: string
  text: string
  url: string
}

/** False where the phone has no such sheet. Throws when sharing fails; a user who changes their mind is no failure. */
export async function share(what: Shared): Promise<boolean> {
  const { Share } = await import('@capacitor/share')
  if (!(await Share.canShare()).value) return false
  try {
    await Share.share(what)
  } catch (error) {
    if (!/abort|cancel/i.test(String(error))) throw error
  }
  return true
}
