import { vi } from 'vitest'
import { rebuildAppInfo } from '@/records'

/** Sets the phone that the app runs on. */
export const runOn = (platform: string, system: string) =>
  rebuildAppInfo({ platform, system, osName: platform, model: '', brand: '', language: '', appVersion: '' })

/** Advances the fake clock until the operation has ended. */
export async function end<T>(operation: Promise<T>) {
  const state = { ended: false }
  void operation.finally(() => (state.ended = true))
  while (!state.ended) await vi.advanceTimersByTimeAsync(100)
  return operation
}
