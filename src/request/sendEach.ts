import { wait } from '@/platform/wait'
import { markUser } from '@/records'
import type { Answer } from './service'

/**
 * Sends photos or other files one by one, `pause` ms apart, since servers take only one at a time. One failure doesn't
 * stop the others. Returns the failures, or undefined if the user signs out: the next user must not send the rest.
 */
export async function sendEach<Item>(
  items: readonly Item[],
  send: (item: Item, place: number) => Promise<Answer>,
  pause: number,
) {
  const isSameUser = markUser()
  const failures: { item: Item; place: number; code: number; msg: string }[] = []
  for (const [at, item] of items.entries()) {
    if (at) await wait(pause)
    if (!isSameUser()) return
    const { code, msg } = await send(item, at + 1)
    if (!isSameUser()) return
    if (code !== 0) failures.push({ item, place: at + 1, code, msg })
  }
  return failures
}
