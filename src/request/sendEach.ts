import { markUser } from '@/records'
import type { Answer } from './service'

/**
 * Sends photos and other files one after the other, `pause` ms apart: servers take one at a time. One that fails
 * doesn't stop the others. Gives the failures; nothing once the user has signed out, as the next one sends none of them.
 */
export async function sendEach<Item>(
  items: readonly Item[],
  send: (item: Item, place: number) => Promise<Answer>,
  pause: number,
) {
  const isSameUser = markUser()
  const failures: { item: Item; place: number; code: number; msg: string }[] = []
  for (const [at, item] of items.entries()) {
    if (at) await new Promise((go) => setTimeout(go, pause))
    if (!isSameUser()) return
    const { code, msg } = await send(item, at + 1)
    if (!isSameUser()) return
    if (code !== 0) failures.push({ item, place: at + 1, code, msg })
  }
  return failures
}
