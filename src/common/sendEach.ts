import { wait } from '@/platform/wait'
import { markUser } from '@/records'
import type { Answer } from '@/request'

/**
 * Sends photos or other files one by one, for operations that take one file per request, with a `pause` between them in
 * ms. One failure doesn't stop the others. Returns the failures, or undefined if the user signs out: the next user must
 * not send the rest. The `position` of the first file is 1.
 */
export async function sendEach<Item>(
  items: readonly Item[],
  send: (item: Item, position: number) => Promise<Answer>,
  pause: number,
) {
  const isSameUser = markUser()
  const failures: { item: Item; position: number; code: number; msg: string }[] = []
  for (const [index, item] of items.entries()) {
    if (index > 0) await wait(pause)
    if (!isSameUser()) return
    const position = index + 1
    const { code, msg } = await send(item, position)
    if (!isSameUser()) return
    if (code !== 0) failures.push({ item, position, code, msg })
  }
  return failures
}
