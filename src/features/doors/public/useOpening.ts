import { ref } from 'vue'
import { $showToast } from '@/navigation'
import type { Outcome } from './publicDoor'

/** An opening under way, or what came of it, as `OpeningStatus` shows it. */
export function useOpening(outcome?: Outcome) {
  const opening = ref<Outcome | 'busy' | undefined>(outcome)

  async function follow(underWay: Promise<Outcome>) {
    opening.value = 'busy'
    const { isOpen, text } = await underWay
    opening.value = { isOpen, text }
    $showToast(text)
  }

  return { opening, follow }
}
