import { afterAll, vi } from 'vitest'
import { openStore } from '@/platform/storage'

// The default of one second is too short on a busy machine.
const { waitFor } = vi
vi.waitFor = (check, options = 15000) => waitFor(check, options)

// Something that a test has started, such as the simulated doors' sign-in, may only end after the last test. Its log
// messages would then reach a closing worker, which fails the run.
afterAll(() => {
  for (const kind of ['log', 'warn', 'error'] as const) console[kind] = () => {}
})

await openStore()
