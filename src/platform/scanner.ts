import './scanner.css'
import { inShell } from './shell'

/** The user doesn't let the app use the camera. */
export class CameraRefused extends Error {}

let isOpen = false

/**
 * What the code holds that the user shows to the camera, of any kind; nothing when the user cancels, and for a second
 * tap.
 */
export async function readCode(): Promise<string | undefined> {
  if (isOpen) return
  isOpen = true
  try {
    return await openScanner()
  } finally {
    isOpen = false
  }
}

/**
 * For the step back and the cross in a browser; a phone's own scanner hears them itself. False where none is open. Closed
 * before its camera runs it would stay for ever.
 */
export function closeScanner() {
  if (!isOpen || inShell) return false
  const scanner = document.querySelector('.scanner-dialog canvas')?.closest('.scanner-dialog')
  const cross = scanner?.querySelector<HTMLElement>('.close-button')
  if (cross) cross.click()
  else setTimeout(closeScanner, 100)
  return true
}
window.addEventListener(
  'click',
  (event) => {
    if (!event.isTrusted || !(event.target as Element).matches('.scanner-dialog .close-button')) return
    event.stopPropagation()
    closeScanner()
  },
  true,
)

/**
 * Phones without Google's services have a reader in their browser that fails at every picture. Without it the plug-in
 * reads by itself.
 */
async function dropDeadReader() {
  const { BarcodeDetector: reader } = globalThis as {
    BarcodeDetector?: { getSupportedFormats(): Promise<string[]> }
  }
  if (reader && !(await reader.getSupportedFormats()).length)
    Reflect.deleteProperty(globalThis, 'BarcodeDetector')
}

async function openScanner() {
  let camera: MediaStream | undefined
  try {
    if (!inShell) await dropDeadReader()
    // The plug-in would wait for ever for a camera that it doesn't get. This one stays open beside its own: a phone may
    // refuse one that has just been closed.
    if (!inShell)
      camera = await navigator.mediaDevices.getUserMedia({
        video: { facingMode: 'environment', height: { min: 576, ideal: 1920 } },
      })
    const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } =
      await import('@capacitor/barcode-scanner')
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.ALL,
    })
    return ScanResult
  } catch (error) {
    const reason = String(error)
    if (/cancelled/.test(reason)) return
    throw /NotAllowed|permission/i.test(reason) ? new CameraRefused(reason) : error
  } finally {
    camera?.getTracks().forEach((track) => track.stop())
  }
}
