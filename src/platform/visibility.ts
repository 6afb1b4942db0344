import { ref } from 'vue'

/** False while the app is in the background. */
export const appVisible = ref(document.visibilityState !== 'hidden')

document.addEventListener('visibilitychange', () => {
  appVisible.value = document.visibilityState !== 'hidden'
})
