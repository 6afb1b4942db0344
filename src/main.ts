import { createApp } from 'vue'
import App from './App.vue'
import { openFirstPage, prepare } from './launch'
import { startServices } from './launch/sequence'
import { showError } from './navigation'
import { onLostError } from './platform/errors'
import { $showErrorLog } from './platform/log'
import { leavesOuterFrame } from './platform/outerFrame'
import { afterPaint } from './platform/visibility'
import './theme.css'

const app = createApp(App)
function tellError(error: unknown) {
  $showErrorLog('app error', error)
  showError(error)
}
app.config.errorHandler = tellError
onLostError(tellError)

// Not awaited by the module itself: the pages' code shares its chunk and would wait for it for ever.
async function start() {
  if (leavesOuterFrame()) return
  if (!('with' in Array.prototype)) await import('./platform/olderBrowsers')
  await prepare()
  // Until the first page is there, index.html shows the logo.
  await openFirstPage()
  app.mount('#app')
  afterPaint(startServices)
}
void start()
