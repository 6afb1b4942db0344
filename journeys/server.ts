import type { TestProject } from 'vitest/node'
import { preview } from 'vite'

declare module 'vitest' {
  export interface ProvidedContext {
    address: string
  }
}

/** Serves the built app and its stand-in server while the journeys run. */
export default async function serve(project: TestProject) {
  const server = await preview({
    configFile: 'vite.config.ts',
    // Like a web server, answers with 404 instead of `index.html` if a file is missing.
    appType: 'mpa',
    preview: { port: 0, host: '127.0.0.1' },
  })
  project.provide('address', server.resolvedUrls!.local[0]!)
  return () => server.close()
}
