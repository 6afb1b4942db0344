import { inShell } from './shell'

export interface NetworkState {
  /** "wifi", "cellular", "unknown", or "none" when offline. */
  networkType: string
  isConnected: boolean
}

/** Reports the state now and at every later change, for as long as the app runs. */
export async function watchNetwork(onChange: (state: NetworkState) => void) {
  if (!inShell) {
    const state = () => ({
      networkType: navigator.onLine ? 'unknown' : 'none',
      isConnected: navigator.onLine,
    })
    window.addEventListener('online', () => onChange(state()))
    window.addEventListener('offline', () => onChange(state()))
    return onChange(state())
  }
  const { Network } = await import('@capacitor/network')
  // Android reports "not connected" when its own connectivity check fails, though the server may be reachable.
  const report = ({ connectionType }: { connectionType: string }) =>
    onChange({ networkType: connectionType, isConnected: connectionType !== 'none' })
  await Network.addListener('networkStatusChange', report)
  report(await Network.getStatus())
}
