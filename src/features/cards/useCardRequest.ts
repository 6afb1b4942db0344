import { useSubmit } from '@/components'
import type { Answer } from '@/request'
import { followRequest, type Kind, type Requested } from './cards'

/**
 * The end of a form that asks for a card, or for more of one. The page of the request takes the form's place; where
 * that fails, another tap tries it again and asks for nothing anew.
 */
export function useCardRequest(
  kind: Kind,
  checks: () => [holds: unknown, message: string][],
  send: () => Promise<Answer<Requested>>,
) {
  let made: Answer<Requested> | undefined
  return useSubmit({
    checks: () => (made ? [] : checks()),
    async send() {
      const answer = made ?? (await send())
      if (answer.code === 0) made = answer
      return answer
    },
    say: (msg) => msg || '操作成功',
    leave: () => followRequest(kind, made!.data),
  })
}
