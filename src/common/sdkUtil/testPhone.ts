import { vi } from 'vitest'
import { rebuildAppInfo } from '@/records'

/** Says what phone the app runs on. */
export const runOn = (platform: string, system: string) =>
  rebuildAppInfo({ platform, system, osName: platform, model: '', brand: '', language: '', appVersion: '' })

/** Moves the clock on until the operation has ended. */
export async function end<T>(operation: Promise<T>) {
  const state = { ended: false }
  void operation.finally(() => (state.ended = true))
  while (!state.ended) await vi.advanceTimersByTimeAsync(100)
  return operation
}
