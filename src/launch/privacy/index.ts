// On Android the user agrees to the privacy policy before anything of the app runs.
import { createApp } from 'vue'
import { quitApp } from '@/platform/app'
import { inShell, phoneSystem } from '@/platform/shell'
import { readStored, store } from '@/platform/storage'

/** A later version of the text asks again. */
const version = '4.4.149'

/** Ends when the user has agreed; a user who refuses twice leaves the app. */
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
