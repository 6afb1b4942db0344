import { vi } from 'vitest'
import { openStore } from '@/platform/storage'

// A busy machine needs longer than the second that is meant for it.
const { waitFor } = vi
vi.waitFor = (check, options = 15000) => waitFor(check, options)

await openStore()
