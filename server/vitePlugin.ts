import type { IncomingMessage, ServerResponse } from 'node:http'
import { Readable } from 'node:stream'
import type { Connect, Plugin } from 'vite'
import { answer } from './answer.ts'
import { laneLinks } from './carPark.ts'
import { sampleAccountLines, sampleCode } from './people.ts'

/** Stands in for the application server, for `npm start` and the journeys. */
export function standInServer(): Plugin {
  const middleware = async (
    incoming: IncomingMessage,
    outgoing: ServerResponse,
    next: Connect.NextFunction,
  ) => {
    try {
      const { method = 'GET', url = '/', headers } = incoming
      const hasBody = method !== 'GET' && method !== 'HEAD'
      const response = await answer(
        new Request(`http://server${url}`, {
          method,
          headers: headers as Record<string, string>,
          body: hasBody ? (Readable.toWeb(incoming) as ReadableStream) : null,
          duplex: 'half',
        } as RequestInit),
      )
      if (!response) return next()
      outgoing.writeHead(response.status, Object.fromEntries(response.headers))
      outgoing.end(Buffer.from(await response.arrayBuffer()))
    } catch (error) {
      next(error)
    }
  }
  return {
    name: 'hestrel-stand-in-server',
    configureServer(server) {
      server.middlewares.use(middleware)
      const { printUrls } = server
      server.printUrls = () => {
        printUrls()
        const address = server.resolvedUrls?.local[0] ?? ''
        const lanes = Object.entries(laneLinks()).map(([name, link]) => `    ${name}: ${address}#${link}\n`)
        server.config.logger.info(
          `\n  Sample accounts (every verification code is ${sampleCode}):\n    ${sampleAccountLines.join('\n    ')}\n\n` +
            `  Links in the QR codes at the car park's lanes:\n${lanes.join('')}`,
        )
      }
    },
    configurePreviewServer: (server) => void server.middlewares.use(middleware),
  }
}
