import { createApp } from 'vue'
import App from './App.vue'
import { openFirstPage, prepare } from './launch'
import { startServices } from './launch/sequence'
import { $showErrorLog } from './platform/log'
import './theme.css'

const app = createApp(App)
app.config.errorHandler = (error) => $showErrorLog('app error', error)

// Not awaited by the module itself: the pages' code shares its chunk and would wait for it for ever.
async function start() {
  await prepare()
  app.mount('#app')
  await openFirstPage()
  startServices()
}
void start()
