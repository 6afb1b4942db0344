import { createApp } from 'vue'
import App from './App.vue'
import { openFirstPage, prepare } from './launch'
import { $showErrorLog } from './platform/log'
import './theme.css'

const app = createApp(App)
app.config.errorHandler = (error) => $showErrorLog('app error', error)

await prepare()
app.mount('#app')
await openFirstPage()
