import { createApp } from 'vue'
import App from './App.vue'
import { openFirstPage, prepare } from './launch'
import { startServices } from './launch/sequence'
import { showUnexpectedError } from './navigation'
import { onLostError } from './platform/errors'
import { $showErrorLog } from './platform/log'
import { blockIfFramed } from './platform/outerFrame'
import { afterPaint } from './platform/visibility'
import './theme.css'

const app = createApp(App)
function tellError(error: unknown) {
  $showErrorLog('app error', error)
  showUnexpectedError(error)
}
app.config.errorHandler = tellError
onLostError(tellError)

// No top-level `await`: the pages import from this script, so each would wait for the other for ever.
async function start() {
  if (blockIfFramed()) return
  if (!('with' in Array.prototype)) await import('./platform/olderBrowsers')
  await prepare()
  // index.html shows the logo until the first page has loaded.
  await openFirstPage()
  app.mount('#app')
  afterPaint(startServices)
}
void start()
