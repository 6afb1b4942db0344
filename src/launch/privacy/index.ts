// On Android, the user must accept the privacy policy before the app does anything else.
import { createApp } from 'vue'
import { quitApp } from '@/platform/app'
import { inShell, phoneSystem } from '@/platform/shell'
import { readStored, store } from '@/platform/storage'

/** When the text changes, change this too: users are then asked again. */
const version = '4.4.149'

/** Resolves when the user has agreed. Refusing twice ends the app. */
export async function askConsent() {
  if (!inShell || phoneSystem !== 'android' || readStored('privacyConsent') === version) return
  const { default: PrivacyDialog } = await import('./PrivacyDialog.vue')
  await new Promise<void>((agreed) => {
    const dialog = createApp(PrivacyDialog, {
      onAgree() {
        store('privacyConsent', version)
        dialog.unmount()
        agreed()
      },
      onRefuse: quitApp,
    })
    dialog.mount('#app')
  })
}
