// What a code holds may open a door: it is never logged.
import { watch } from 'vue'
import { $t } from '@/locale'
import { $showToast, shownPage } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import { CameraRefused, closeScanner, readCode } from '@/platform/scanner'
import { offerSettings } from './phonePermission'

export interface QrCodeOptions {
  qrcodeText: string
  /** Of the whole picture with its quiet zone, in px. */
  size?: number
  margin?: number
  backgroundColor?: string
}

/** The address of the code's picture, for an `<img>`. Fails for an empty text and for one too long for a code. */
export async function $getQrCodeImage({
  qrcodeText,
  size = 170,
  margin = 10,
  backgroundColor = '#FFFFFF',
}: QrCodeOptions): Promise<string> {
  const { default: drawer } = await import('qrcode')
  const squares = drawer.create(qrcodeText, {}).modules.size
  const svg = await drawer.toString(qrcodeText, {
    type: 'svg',
    width: size,
    margin: (margin * squares) / (size - 2 * margin),
    color: { light: backgroundColor },
  })
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/** The text of the code that the user shows to the camera; nothing when the user cancels, or has been told why not. */
export async function scanCode(): Promise<string | undefined> {
  const backPress = shownPage()?.listeners.backPress
  const close = () => closeScanner()
  backPress?.add(close)
  // It would hide a call that rings meanwhile.
  const unwatch = watch(shownPage, close)
  try {
    return await readCode()
  } catch (error) {
    $showErrorLog('scanner', String(error))
    if (error instanceof CameraRefused) void offerSettings()
    else $showToast($t('bt_error_code-10000', '操作失败'))
  } finally {
    backPress?.delete(close)
    unwatch()
  }
}
