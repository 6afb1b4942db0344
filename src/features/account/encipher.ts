import { uniEnvConfigParams } from '@/settings'

const { appVersion } = uniEnvConfigParams

/** The field as the server wants it from a version of the app on. The cipher is loaded when it is needed. */
export async function encipherFrom(lowestVersion: string, field: string) {
  const { encrypted, isVersionAtLeast } = await import('@/common/encryption')
  return isVersionAtLeast(appVersion, lowestVersion) ? encrypted(field) : field
}
