// The prompts on top of the home tab, such as announcements and updates. They show one at a time.
import { computed, shallowRef } from 'vue'
import { readStored } from '@/platform/storage'
import {
  $editUserInfo,
  $getAppInfo,
  $getUserInfo,
  type Announcement,
  type Door,
  type HomeRecord,
} from '@/records'
import { load } from '@/request'
import { uniEnvConfigParams } from '@/settings'

/** A new version of the app or of a door lock's firmware. */
export interface NewVersion {
  versionNum: string
  updateContent?: string
  /** 0: the user may postpone the update. Otherwise (2 for the app, 1 for a lock), it is mandatory. */
  updateType: number
  /** For the app only. 0: the update is on a web page. 1: it is the package at `packagePath`. */
  updateSource?: number
  packagePath?: string
}

export type Prompt =
  | { kind: 'privacy'; date: string }
  | { kind: 'announcement'; announcement: Announcement }
  | { kind: 'version'; version: NewVersion }
  | { kind: 'firmware'; version: NewVersion; lock: Door }

// Storage key for a seen announcement. It includes the time of the last change, after which it shows again.
const keyOf = ({ communityId, updateTime }: Announcement) =>
  `annouceId-${communityId}${String(updateTime).replace(/[-:\s]/g, '')}` as const

export const markSeen = (announcement: Announcement) => $editUserInfo(keyOf(announcement), announcement.id)

export function usePrompts() {
  const queue = shallowRef<Prompt[]>([])
  const add = (prompt: Prompt) =>
    (queue.value = [...queue.value.filter(({ kind }) => kind !== prompt.kind), prompt])

  function readHome({ platformConfig, appAnnmList }: HomeRecord) {
    const acceptedDate = readStored<string>('privacyPolicyDate')
    const date = platformConfig?.privacyPolicyDate
    if (acceptedDate && date && date > acceptedDate) add({ kind: 'privacy', date })

    const announcement = appAnnmList?.list?.[0]
    // Remove the previous community's announcement. It shows when the user switches back.
    queue.value = queue.value.filter(
      (prompt) => prompt.kind !== 'announcement' || prompt.announcement.id === announcement?.id,
    )
    if (announcement && $getUserInfo()?.[keyOf(announcement)] !== announcement.id)
      add({ kind: 'announcement', announcement })
  }

  async function checkAppVersion() {
    const terminalType = $getAppInfo().systemInfo?.platform.includes('ios') ? 1 : 0
    const { code, data } = await load<NewVersion | null>(
      '/platAppVersion/app/checkNewest',
      { terminalType, version: uniEnvConfigParams.appVersion },
      { hasCallback: true },
    )
    if (code === 0 && data && [0, 2].includes(data.updateType)) add({ kind: 'version', version: data })
  }

  async function checkLockFirmware() {
    const { findFirmwareIfDue } = await import('./lockFirmware')
    const found = await findFirmwareIfDue()
    if (found) add({ kind: 'firmware', ...found })
  }

  return {
    prompt: computed(() => queue.value[0]),
    close: () => void (queue.value = queue.value.slice(1)),
    readHome,
    checkAppVersion,
    checkLockFirmware,
  }
}
