import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'app.hestrel',
  appName: 'Hestrel',
  webDir: 'dist',
  backgroundColor: '#ffffff',
  // Lets the maker's web pages tell the app from a browser.
  appendUserAgent: 'Hestrel',
  plugins: {
    // The application server allows no cross-origin pages, so requests leave through the phone itself.
    CapacitorHttp: { enabled: true },
    // The number on the app's icon goes whenever the app shows. Asked to set it, an iPhone would first ask its user.
    Badge: { autoClear: true },
    // Dark text on the white title bars, whatever the phone's theme.
    SystemBars: { style: 'LIGHT' },
  },
}

export default config
