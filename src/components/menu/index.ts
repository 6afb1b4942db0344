import { uniEnvConfigParams } from '@/settings'
import type { AppIconName } from '../AppIcon.vue'

export interface MenuEntry {
  text: string
  icon: AppIconName
  /** The address of a picture. Without one, the app draws `icon`. */
  picture?: string
  onClick: () => unknown
}

/** The address of a picture on the file server, or `undefined` if the deployment uses the app's own icons. */
export function menuPictureOnServer(file: string) {
  const { fileServer, menuShowType } = uniEnvConfigParams
  return fileServer && menuShowType !== 1 ? `${fileServer}/${file}` : undefined
}
