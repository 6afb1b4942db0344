// The text of a QR code may open a door, so it is never logged.
import { watch } from 'vue'
import { $t } from '@/locale'
import { $showToast, shownPage } from '@/navigation'
import { $showErrorLog } from '@/platform/log'
import { CameraRefused, closeScanner, readCode } from '@/platform/scanner'
import { offerSettings } from './phonePermission'

export interface QrCodeOptions {
  qrcodeText: string
  /** The width of the whole picture in px, including the margin. */
  size?: number
  margin?: number
  backgroundColor?: string
}

/** A picture of the code, for the `src` of an `<img>`. Rejects if the text is empty or too long for a code. */
export async function $getQrCodeImage({
  qrcodeText,
  size = 170,
  margin = 10,
  backgroundColor = '#FFFFFF',
}: QrCodeOptions): Promise<string> {
  const { default: qrcode } = await import('qrcode')
  const squares = qrcode.create(qrcodeText, {}).modules.size
  const svg = await qrcode.toString(qrcodeText, {
    type: 'svg',
    width: size,
    margin: (margin * squares) / (size - 2 * margin),
    color: { light: backgroundColor },
  })
  return `data:image/svg+xml,${encodeURIComponent(svg)}`
}

/** Scans a code and returns its text; `undefined` if the user cancels or has been told of an error. */
export async function scanCode(): Promise<string | undefined> {
  const backPress = shownPage()?.listeners.backPress
  const close = () => closeScanner()
  backPress?.add(close)
  // The scanner would hide an incoming call.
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
