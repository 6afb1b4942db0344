import { inShell } from './shell'

export interface NetworkState {
  /** "wifi", "cellular", "unknown", or "none" when offline. */
  networkType: string
  isConnected: boolean
}

/** Tells the state now and at every later change, for as long as the app runs. */
export async function watchNetwork(tell: (state: NetworkState) => void) {
  if (!inShell) {
    const state = () => ({
      networkType: navigator.onLine ? 'unknown' : 'none',
      isConnected: navigator.onLine,
    })
    window.addEventListener('online', () => tell(state()))
    window.addEventListener('offline', () => tell(state()))
    return tell(state())
  }
  const { Network } = await import('@capacitor/network')
  const told = ({ connected, connectionType }: { connected: boolean; connectionType: string }) =>
    tell({ networkType: connected ? connectionType : 'none', isConnected: connected })
  await Network.addListener('networkStatusChange', told)
  told(await Network.getStatus())
}
