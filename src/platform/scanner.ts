import './scanner.css'
import { inShell } from './shell'

/** The user doesn't let the app use the camera. */
export class CameraRefused extends Error {}

let isOpen = false

/** Scans a code of any kind and returns its text. Undefined if the user cancels, or if a scanner is already open. */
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
 * Closes the browser's scanner, for the back key and the close button; the phone's own scanner handles both itself.
 * Returns false if none is open. Waits until the camera runs: a scanner that is closed earlier stays open for ever.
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
 * On phones without Google's services, the browser's `BarcodeDetector` fails on every picture. Without it, the plug-in
 * uses its own decoder.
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
    // The plug-in waits for ever if it gets no camera, so open one first. It stays open beside the plug-in's own: some
    // phones refuse a camera that has just been closed.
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
