// Asks for the phone's permissions, such as those for the camera and the microphone.
import { $t } from '@/locale'
import { showModal } from '@/navigation'
import { openAppSettings, openLocationSettings } from '@/platform/apps'
import { isLocationOn } from '@/platform/location'
import { $showLog } from '@/platform/log'
import { permissionPlugin } from '@/platform/makerPlugins'
import { showPermissionNotice } from '@/platform/notice'
import { inShell, phoneSystem } from '@/platform/shell'

/** Each kind's Android permissions, and the explanation that shows while the phone asks for them. */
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
  /** 0: granted; 1: refused; 2: refused for good, so the phone no longer asks. */
  code: number
  message: string
}

/** In ms. If the phone answers sooner, it hasn't asked the user. */
const askingTime = 600

/** Asks for Android permissions in one dialog. Rejects with the result unless all are granted. */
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
 * Explains why the app needs a permission while an Android phone asks for it; iPhones do so themselves. The returned
 * function hides the explanation and tells whether the phone has asked.
 */
export function explain({ title, text }: { title: string; text: string }) {
  let hide: (() => void) | undefined
  const show = () => phoneSystem === 'android' && (hide = showPermissionNotice(title, text))
  const timer = setTimeout(show, askingTime)
  return () => {
    clearTimeout(timer)
    hide?.()
    return hide !== undefined
  }
}

/** The open dialog: a user who refuses first the camera and then the microphone sees it only once. */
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

/** Offers to open the app's settings after a refusal. The app can't open those of a browser. */
export async function offerSettings(isOfCall = false) {
  const way = inShell
    ? { content: '操作权限已被拒绝，请手动前往设置', confirmText: '立即设置' }
    : { content: '操作权限已被拒绝，请在浏览器的网站设置中允许后重试', showCancel: false }
  if (await showModal({ title: $t('hint', '提示'), ...way, isOfCall })) gotoAppPermissionSetting()
}

let last: Promise<unknown> = Promise.resolve()

/**
 * Asks for the permissions of that kind. Resolves with 1 if the phone doesn't ask, also because the user has refused
 * for good. Rejects with the result if the user refuses now.
 */
export function premissionCheck(kind: keyof typeof permissionKinds): Promise<1 | PermissionResult> {
  // Android drops a request that comes while another one is open.
  const answer = last.then(() => check(kind))
  last = answer.catch(() => {})
  return answer
}

/** Explains for two seconds why the app uses the camera or the album. Only Android's users expect this. */
export function $showViewDesc(title: string, text: string) {
  if (phoneSystem === 'android') setTimeout(showPermissionNotice(title, text), 2000)
}

export const checkSystemEnableLocation = isLocationOn
export const gotoSystemLocationSetting = () => void openLocationSettings()
export const gotoAppPermissionSetting = () => void openAppSettings()
