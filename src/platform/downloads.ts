// Files from the web that are kept on the phone, for plug-ins that take a file path.
import { downloadHttp } from './http'
import { dataAddress } from './pictures'
import { inShell } from './shell'

async function pathFor(address: string) {
  const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(address))
  const mark = [...new Uint8Array(digest).slice(0, 8)].map((byte) => byte.toString(16).padStart(2, '0'))
  const name = new URL(address).pathname.split('/').at(-1)!
  return `_downloads/${mark.join('')}-${name.replace(/[^\w.-]/g, '_')}`
}

/** The path of the downloaded file. It is downloaded once, and kept only if it is complete. */
export async function keptFile(address: string): Promise<string> {
  // A browser has no file paths. Only simulated plug-ins get this address.
  if (!inShell) return URL.createObjectURL(await downloadHttp(address))
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const directory = Directory.Data
  const path = await pathFor(address)
  const isDownloaded = await Filesystem.stat({ path, directory }).then(
    () => true,
    () => false,
  )
  if (!isDownloaded) {
    const data = (await dataAddress(await downloadHttp(address))).replace(/^.*,/, '')
    // If the app ends while writing, no incomplete file is left under the final name.
    const from = `${path}.part`
    await Filesystem.writeFile({ path: from, data, directory, recursive: true })
    await Filesystem.rename({ from, to: path, directory, toDirectory: directory })
  }
  const { uri } = await Filesystem.getUri({ path, directory })
  return decodeURIComponent(new URL(uri).pathname)
}
