import type { CapacitorConfig } from '@capacitor/cli'

const config: CapacitorConfig = {
  appId: 'app.hestrel',
  appName: 'Hestrel',
  webDir: 'dist',
  plugins: {
    // The application server allows no cross-origin pages, so requests leave through the phone itself.
    CapacitorHttp: { enabled: true },
  },
}

export default config
