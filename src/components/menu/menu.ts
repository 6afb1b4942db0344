import { uniEnvConfigParams } from '@/settings'
import type { AppIconName } from '../AppIcon.vue'

export interface MenuEntry {
  text: string
  icon: AppIconName
  /** The address of its picture; without one the app draws the icon. */
  picture?: string
  /** The address of a page, or what else a tap does. */
  onClick: string | (() => unknown)
}

/** The address of a picture on the file server, or nothing where the app draws its icons. */
export function menuPicture(path: string) {
  const { fileServer, menuShowType } = uniEnvConfigParams
  return fileServer && menuShowType !== 1 ? `${fileServer}/${path}` : undefined
}
