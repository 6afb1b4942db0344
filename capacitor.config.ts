import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'app.hestrel',
  appName: 'Hestrel',
  webDir: 'dist',
  backgroundColor: '#ffffff',
  // The maker's web pages recognize the app by this.
  appendUserAgent: 'Hestrel',
  plugins: {
    // The application server rejects cross-origin requests, so they go through the phone's own HTTP client.
    CapacitorHttp: { enabled: true },
    // Clears the badge on the app's icon when the app opens. To set a badge, an iPhone would first ask for permission.
    Badge: { autoClear: true },
    // Dark status bar text, whatever the phone's theme: the title bars are white.
    SystemBars: { style: 'LIGHT' },
  },
}

export default config
