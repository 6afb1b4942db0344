import { uniEnvConfigParams } from '@/settings'

const { appVersion } = uniEnvConfigParams

/** Encrypts a field if the app has at least this version, as the server expects. The cipher is loaded on demand. */
export async function encryptSinceAppVersion(lowestVersion: string, field: string) {
  const { encrypted, isVersionAtLeast } = await import('@/common/encryption')
  return isVersionAtLeast(appVersion, lowestVersion) ? encrypted(field) : field
}
