import type { TestProject } from 'vitest/node'
import { preview } from 'vite'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** Serves the built app with its stand-in server for as long as the journeys run. */
export default async function serve(project: TestProject) {
  const server = await preview({
    configFile: 'vite.config.ts',
    // As on a web server, the first page doesn't stand in for a file that is missing.
    appType: 'mpa',
    preview: { port: 0, host: '127.0.0.1' },
  })
  project.provide('address', server.resolvedUrls!.local[0]!)
  return () => server.close()
}
