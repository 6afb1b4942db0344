import { ref } from 'vue'

/** False while the app is in the background. */
export const appVisible = ref(document.visibilityState !== 'hidden')

/** Runs something once the screen shows what has been drawn until now; at once while nobody looks. */
export function afterPaint(run: () => void) {
  if (appVisible.value) requestAnimationFrame(() => setTimeout(run))
  else run()
}

document.addEventListener('visibilitychange', () => {
  appVisible.value = document.visibilityState !== 'hidden'
})

interface Player extends HTMLVideoElement {
  /** An iPhone's own way. */
  webkitExitFullscreen?(): void
}

/** A video that fills the screen would hide what opens above its page, or keep taps from it. */
export function leaveFullScreen() {
  if (document.fullscreenElement) return void document.exitFullscreen()
  document.querySelectorAll<Player>('video').forEach((player) => player.webkitExitFullscreen?.())
}

// Where a picture can't be loaded, its place stays empty: the theme draws no broken one.
for (const type of ['error', 'load'])
  document.addEventListener(
    type,
    ({ target }) =>
      target instanceof HTMLImageElement && target.toggleAttribute('data-missing', type === 'error'),
    true,
  )
