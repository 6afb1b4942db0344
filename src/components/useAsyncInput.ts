import type { Ref } from 'vue'
import { $showToast, callingPage, useIsAlive, type OpenPage } from '@/navigation'

/** Input that a field is still reading. */
interface Reading {
  page?: OpenPage
  result: Promise<unknown>
  /** False once the user has closed the field's window or page. */
  isAlive: Readonly<Ref<boolean>>
}
const readings = new Set<Reading>()

/**
 * For fields that need time to read their input, such as a photo. `useSubmit` waits until `read` has finished, and
 * sends nothing if that returns false. A field reads one input at a time, as there may be no room for another.
 */
export function useAsyncInput(read: () => Promise<unknown>) {
  const page = callingPage()
  const isAlive = useIsAlive()
  let last: Reading | undefined
  return () => {
    if (last && readings.has(last)) return
    const reading: Reading = { page, result: read().finally(() => readings.delete(reading)), isAlive }
    readings.add((last = reading))
  }
}

/** The input that the fields of the calling page are still reading. */
export function usePendingInput() {
  const page = callingPage()
  const pending = () => [...readings].filter((reading) => reading.page === page && reading.isAlive.value)

  /** Waits for all fields. Returns false if the form mustn't be sent. */
  async function finish() {
    for (let fields = pending(); fields.length; fields = pending()) {
      const results = await Promise.allSettled(fields.map(({ result }) => result))
      // The user has closed the form before anything was sent, so don't send it.
      if (fields.some(({ isAlive }) => !isAlive.value)) {
        $showToast('照片尚未读完，未提交')
        return false
      }
      // The user has just been told that a photo failed. Sending the form without it would look like a success.
      if (results.some((one) => one.status === 'fulfilled' && one.value === false)) return false
    }
    return true
  }

  return { isPending: () => pending().length > 0, finish }
}
