import { defineConfig } from 'vitest/config'

export default defineConfig({
  test: {
    include: ['journeys/**/*.journey.ts'],
    testTimeout: 180000,
    hookTimeout: 60000,
    expect: { poll: { timeout: 60000 } },
    fileParallelism: false,
  },
})
