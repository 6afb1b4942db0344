import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'

/** Runs the files in the order of their names: they share a server, and find there what earlier ones have changed. */
class ByName extends BaseSequencer {
  override sort = async (files: TestSpecification[]) =>
    files.sort((one, other) => (one.moduleId < other.moduleId ? -1 : 1))
}

export default defineConfig({
  test: {
    include: ['journeys/**/*.journey.ts'],
    globalSetup: ['journeys/server.ts'],
    testTimeout: 180000,
    hookTimeout: 60000,
    expect: { poll: { timeout: 60000 } },
    fileParallelism: false,
    sequence: { sequencer: ByName },
  },
})
