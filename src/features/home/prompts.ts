// What the home has to tell before anything else, one thing at a time.
import { computed, shallowRef } from 'vue'
import { readStored } from '@/platform/storage'
import {
  $editUserInfo,
  $getAppInfo,
  $getUserInfo,
  type Announcement,
  type DoorRole,
  type HomeRecord,
} from '@/records'
import { ask } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** A version of the app, or of a door lock's firmware, that the server offers. */
export interface NewVersion {
  versionNum: string
  updateContent?: string
  /** Of the app: 0 may wait, 2 may not. Of a lock: 0 may wait, 1 may not. */
  updateType: number
  /** Of the app: 0 is shown on a web page, 1 is installed from its package. */
  updateSource?: number
  packagePath?: string
}

export type Prompt =
  | { kind: 'privacy'; date: string }
  | { kind: 'announcement'; announcement: Announcement }
  | { kind: 'version'; version: NewVersion }
  | { kind: 'firmware'; version: NewVersion; lock: DoorRole }

/** Under which the phone remembers that the user has seen it. Once changed it shows again. */
const keyOf = ({ communityId, updateTime }: Announcement) =>
  `annouceId-${communityId}${String(updateTime).replace(/[-:\s]/g, '')}` as const

export const keepSeen = (announcement: Announcement) => $editUserInfo(keyOf(announcement), announcement.id)

export function usePrompts() {
  const waiting = shallowRef<Prompt[]>([])
  const add = (prompt: Prompt) =>
    (waiting.value = [...waiting.value.filter(({ kind }) => kind !== prompt.kind), prompt])

  function readHome({ platformConfig, appAnnmList }: HomeRecord) {
    const agreed = readStored<string>('privacyPolicyDate')
    const date = platformConfig?.privacyPolicyDate
    if (agreed && date && date > agreed) add({ kind: 'privacy', date })

    const announcement = appAnnmList?.list?.[0]
    // One of the community before shows when the user is back there.
    waiting.value = waiting.value.filter(
      (prompt) => prompt.kind !== 'announcement' || prompt.announcement.id === announcement?.id,
    )
    if (announcement && $getUserInfo()?.[keyOf(announcement)] !== announcement.id)
      add({ kind: 'announcement', announcement })
  }

  async function askForVersion() {
    const terminalType = $getAppInfo().systemInfo?.platform.includes('ios') ? 1 : 0
    const { code, data } = await ask<NewVersion | null>(
      '/platAppVersion/app/checkNewest',
      { terminalType, version: uniEnvConfigParams.appVersion },
      { isShowLoading: false, hasCallback: true },
    )
    if (code === 0 && data && [0, 2].includes(data.updateType)) add({ kind: 'version', version: data })
  }

  async function askForFirmware() {
    const { findFirmware } = await import('./lockFirmware')
    const found = await findFirmware()
    if (found) add({ kind: 'firmware', ...found })
  }

  return {
    prompt: computed(() => waiting.value[0]),
    close: () => void (waiting.value = waiting.value.slice(1)),
    readHome,
    askForVersion,
    askForFirmware,
  }
}
