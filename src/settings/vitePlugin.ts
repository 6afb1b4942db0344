import { readFileSync } from 'node:fs'
import type { Plugin } from 'vite'
import type { Environment } from './base.ts'
import { buildSettings } from './deployment.ts'

const moduleName = 'virtual:settings'

function readSettings(path: string) {
  try {
    return readFileSync(path, 'utf8')
  } catch {
    throw new Error('is missing. Copy settings.sample.json there and fill in the values of your deployment.')
  }
}

/** The origin of an address, or an empty string if it is on the app's own server. */
const foreignOrigin = (address: string) => {
  const own = 'https://own.invalid'
  const { origin } = new URL(address, own)
  return origin === own ? '' : origin
}

/** Puts the deployment's settings into the build. If a value is wrong, the build stops with a message that names it. */
export function deploymentSettings(): Plugin {
  const path = process.env.HESTREL_SETTINGS ?? (process.env.VITEST ? 'settings.sample.json' : 'settings.json')
  const environments: Record<string, Environment> = { production: 'PRODUCTION', test: 'TEST' }
  let code = ''
  let name = ''
  let logo = ''
  let foreignScripts = ''
  return {
    name: 'hestrel-settings',
    configResolved(config) {
      try {
        const settings = buildSettings(readSettings(path), environments[config.mode] ?? 'DEVELOPMENT')
        if (settings.simulatesPhone && config.command === 'build')
          console.warn(`${path} has simulatesPhone on: browsers only simulate doors, calls and payments.`)
        name = settings.showAppName
        logo = `.${settings.logoPath}`
        foreignScripts = foreignOrigin(settings.videoRoomModule)
        code = `export default ${JSON.stringify(settings)}`
      } catch (error) {
        console.error(`\n${path} ${(error as Error).message}\n`)
        process.exit(1)
      }
    },
    transformIndexHtml: {
      order: 'pre',
      handler: (html) =>
        html.replace('%name%', name).replace('%logo%', logo).replace('%foreignScripts%', foreignScripts),
    },
    resolveId: (id) => (id === moduleName ? `\0${moduleName}` : undefined),
    load: (id) => (id === `\0${moduleName}` ? code : undefined),
  }
}
