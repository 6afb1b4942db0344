import { afterAll, beforeAll } from 'vitest'
import { preview, type PreviewServer } from 'vite'

/** The address of the app, which ends with a slash. */
export let appAddress: string

/** Serves the built app to the journeys of one file. Its stand-in server starts with fresh sample data. */
export function serveApp() {
  let server: PreviewServer
  beforeAll(async () => {
    server = await preview({
      configFile: 'vite.config.ts',
      // Like a web server, answers with 404 instead of `index.html` if a file is missing.
      appType: 'mpa',
      preview: { port: 0, host: '127.0.0.1' },
    })
    appAddress = server.resolvedUrls!.local[0]!
  })
  afterAll(() => server.close())
}
