import { ref } from 'vue'

/** False while the app is in the background. */
export const appVisible = ref(document.visibilityState !== 'hidden')

/** Runs the callback after the next paint, or at once while the app is in the background. */
export function afterPaint(run: () => void) {
  if (appVisible.value) requestAnimationFrame(() => setTimeout(run))
  else run()
}

document.addEventListener('visibilitychange', () => {
  appVisible.value = document.visibilityState !== 'hidden'
})

interface Player extends HTMLVideoElement {
  /** Only on an iPhone. */
  webkitExitFullscreen?(): void
}

/** Ends full screen: a video there would cover whatever opens above its page, or take the taps meant for it. */
export function leaveFullScreen() {
  if (document.fullscreenElement) return void document.exitFullscreen()
  document.querySelectorAll<Player>('video').forEach((player) => player.webkitExitFullscreen?.())
}

// Marks pictures that can't be loaded, so that the theme shows an empty place instead of a broken picture.
for (const type of ['error', 'load'])
  document.addEventListener(
    type,
    ({ target }) =>
      target instanceof HTMLImageElement && target.toggleAttribute('data-missing', type === 'error'),
    true,
  )
