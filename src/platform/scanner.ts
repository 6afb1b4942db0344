import './scanner.css'
import { inShell } from './shell'

let isOpen = false

/**
 * What the code holds that the user shows to the camera, of any kind; nothing when the user cancels, and for a
 * second tap. Fails when the app may not use the camera.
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

async function openScanner() {
  if (!inShell) {
    // The plug-in would wait for ever for a camera that the user refuses.
    const camera = await navigator.mediaDevices.getUserMedia({ video: true })
    camera.getTracks().forEach((track) => track.stop())
  }
  const { CapacitorBarcodeScanner, CapacitorBarcodeScannerTypeHint } =
    await import('@capacitor/barcode-scanner')
  try {
    const { ScanResult } = await CapacitorBarcodeScanner.scanBarcode({
      hint: CapacitorBarcodeScannerTypeHint.ALL,
    })
    return ScanResult
  } catch (error) {
    if (!/cancelled/.test((error as Error).message)) throw error
  }
}
