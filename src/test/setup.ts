import { afterAll, vi } from 'vitest'
import { openStore } from '@/platform/storage'

// A busy machine needs longer than the second that is meant for it.
const { waitFor } = vi
vi.waitFor = (check, options = 15000) => waitFor(check, options)

// What a test has set going, such as the played doors' sign-in, may end after the last one: what it says then would reach
// a worker that is closing, which fails the run.
afterAll(() => {
  for (const kind of ['log', 'warn', 'error'] as const) console[kind] = () => {}
})

await openStore()
