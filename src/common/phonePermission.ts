// What the phone asks its user before the app may use the camera, the microphone and the like.
import { $t } from '@/locale'
import { showModal } from '@/navigation'
import { openAppSettings, openLocationSettings } from '@/platform/apps'
import { isLocationOn } from '@/platform/location'
import { $showLog } from '@/platform/log'
import { permissionPlugin } from '@/platform/makerPlugins'
import { showNotice } from '@/platform/notice'
import { inShell, phoneSystem } from '@/platform/shell'

/** Each kind's Android permissions, and what the user reads while the phone asks for them. */
export const permissionKinds = {
  location: {
    names: ['ACCESS_FINE_LOCATION'],
    title: '模糊位置权限说明',
    text: '便于您使用该功能实现蓝牙开门操作',
  },
  camera: {
    names: ['CAMERA'],
    title: '相机权限说明',
    text: '便于您使用该功能上传图片，用于与客服沟通等场景中发送拍摄图片',
  },
  photoLibrary: {
    names: ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'],
    title: '相册权限说明',
    text: '便于您使用该功能上传您的照片/图片/视频及用于更换头像、发布产品/需求、下载、与客服沟通等场景中读取和写入相册和文件内容',
  },
  record: {
    names: ['RECORD_AUDIO'],
    title: '麦克风权限说明',
    text: '便于您使用该功能进行视频对讲操作',
  },
  push: { names: [], title: '', text: '' },
  contact: { names: ['READ_CONTACTS', 'WRITE_CONTACTS'], title: '通讯录权限说明', text: '' },
  calendar: { names: ['READ_CALENDAR', 'WRITE_CALENDAR'], title: '日历权限说明', text: '' },
  'near-device': {
    names: ['BLUETOOTH_SCAN', 'BLUETOOTH_ADVERTISE', 'BLUETOOTH_CONNECT'],
    title: '附近的设备权限说明',
    text: '便于您使用该功能进行附近设备扫描、蓝牙开门等操作',
  },
} as const

export interface PermissionResult {
  /** 0 given, 1 refused, 2 refused for good: the phone no longer asks. */
  code: number
  message: string
}

/** The phone answers sooner than this only when it has nothing to ask. */
const askingTime = 600

/** Asks for Android permissions in one dialog. Fails with the result unless all are given. */
export async function requestAndroidPermission(names: string | readonly string[]): Promise<PermissionResult> {
  const list = typeof names === 'string' ? names.split(',') : names
  const start = performance.now()
  const answer = await permissionPlugin.ask('obtainAllpermission', [list], 600000)
  $showLog('permissions', { list, code: answer?.errorCode })
  if (answer?.errorCode === 0) return { code: 0, message: '允许本次申请的权限' }
  throw performance.now() - start < askingTime
    ? { code: 2, message: '永久拒绝本次申请的权限' }
    : { code: 1, message: '拒绝本次申请的权限' }
}

/**
 * While an Android phone asks its user, they read what for; iPhones tell it themselves. Ended with the answer, and then
 * says whether the phone has asked.
 */
export function explain({ title, text }: { title: string; text: string }) {
  let hide: (() => void) | undefined
  const show = () => phoneSystem === 'android' && (hide = showNotice(title, text))
  const timer = setTimeout(show, askingTime)
  return () => {
    clearTimeout(timer)
    hide?.()
    return hide !== undefined
  }
}

/** Who refuses the camera and then the microphone reads it once. */
let offer: Promise<void> | undefined

async function check(kind: keyof typeof permissionKinds): Promise<1 | PermissionResult> {
  const { names } = permissionKinds[kind]
  if (phoneSystem !== 'android' || !names.length) return 1
  const hasAsked = explain(permissionKinds[kind])
  try {
    const given = await requestAndroidPermission(names.map((name) => `android.permission.${name}`))
    return hasAsked() ? given : 1
  } catch (refusal) {
    if (!hasAsked()) return 1
    offer ??= offerSettings().finally(() => (offer = undefined))
    throw refusal
  }
}

/** Only the user can open those of a browser. */
export async function offerSettings(isOfCall = false) {
  const way = inShell
    ? { content: '操作权限已被拒绝，请手动前往设置', confirmText: '立即设置' }
    : { content: '操作权限已被拒绝，请在浏览器的网站设置中允许后重试', showCancel: false }
  if (await showModal({ title: $t('hint', '提示'), ...way, isOfCall })) gotoAppPermissionSetting()
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Lets the phone ask for what the kind needs. 1 when there is nothing to ask, also where the user has refused for
 * good; fails with the result when the user refuses now.
 */
export function premissionCheck(kind: keyof typeof permissionKinds): Promise<1 | PermissionResult> {
  // Android drops a question that comes while another one is open.
  const answer = last.then(() => check(kind))
  last = answer.catch(() => {})
  return answer
}

/** For two seconds, why the app is about to use the camera or the album. Only Android's users expect it. */
export function $showViewDesc(title: string, text: string) {
  if (phoneSystem === 'android') setTimeout(showNotice(title, text), 2000)
}

export const checkSystemEnableLocation = isLocationOn
export const gotoSystemLocationSetting = () => void openLocationSettings()
export const gotoAppPermissionSetting = () => void openAppSettings()
