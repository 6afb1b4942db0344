import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import Components from 'unplugin-vue-components/vite'
import type { Plugin } from 'vite'
import { defineConfig } from 'vitest/config'
import { standInServer } from './server/vitePlugin.ts'
import { deploymentSettings } from './src/settings/vitePlugin.ts'

/** Vant's components that contain texts. */
const withTexts = /^(Area|Cascader|DatePicker|Dialog|List|Picker|PickerGroup|Search|TimePicker|Uploader)$/

/**
 * Imports the Vant component for a tag such as `<VanButton>`, with its styles and translations. Leaves out Vant's icon
 * font, which is larger than a whole page: src/icons.css draws the icons in use.
 */
function vantControl(tag: string) {
  if (!tag.startsWith('Van')) return
  const name = tag.slice(3)
  const folder = name.replace(/(?!^)([A-Z])/g, '-$1').toLowerCase()
  const styles = readFileSync(join('node_modules/vant/es', folder, 'style/index.mjs'), 'utf8')
  const files = [...styles.matchAll(/"(?:\.\.\/)+([^"]+\.css)"/g)].map(([, file]) => file!)
  const sideEffects = files
    .map((file) => (file.includes('/') ? file : `${folder}/${file}`))
    .filter((file) => !/^(style|icon)\//.test(file))
    .map((file) => `vant/es/${file}`)
  if (withTexts.test(name)) sideEffects.push('@/components/vantTexts')
  return { name, from: 'vant', sideEffects }
}

/**
 * Most browsers never retry a script that has failed to load: a page opened without a network would stay unavailable
 * until the app is reloaded. So a page's scripts are fetched before they are linked and run. This isn't done while the
 * app starts (index.html still shows its logo), nor inside the Android or iOS app, whose scripts are on the phone.
 * Missing files are left to the browser, since Vite also names some that it doesn't create.
 */
const fetchesScripts: Plugin = {
  name: 'hestrel-fetches-scripts',
  apply: 'build',
  transform(code, id) {
    if (!id.includes('vite/preload-helper')) return
    const link = 'const link = document.createElement("link");'
    const fetched = `if (!isCss && !document.getElementById('start-logo') && !globalThis.Capacitor?.isNativePlatform()) {
      const answer = await fetch(dep.href);
      if (answer.status >= 500) throw new Error(dep.href);
      await answer.blob();
    }`
    const changed = code.replace('dep.href, () => {', 'dep.href, async () => {').replace(link, fetched + link)
    return { code: changed, map: null }
  },
  generateBundle(_, files) {
    const isThere = Object.values(files).some((file) => 'code' in file && file.code.includes('start-logo'))
    if (!isThere) this.error('Vite loads scripts in another way now: fetchesScripts no longer reaches them.')
  },
}

export default defineConfig({
  base: './',
  plugins: [
    deploymentSettings(),
    vue(),
    Components({ dirs: ['src/components'], dts: false, resolvers: [vantControl] }),
    standInServer(),
    fetchesScripts,
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  server: { host: true },
  build: {
    outDir: process.env.HESTREL_BUILD ?? 'dist',
    // Supported by Chromium 88 and Safari 15.4.
    target: 'es2021',
    cssTarget: ['chrome88', 'safari15.4'],
    modulePreload: {
      polyfill: false,
      // Vite leaves out scripts that have no dependencies.
      resolveDependencies: (script, others) => [...new Set([script, ...others])],
    },
    chunkSizeWarningLimit: 1500,
    license: { fileName: 'licences.md' },
  },
  test: {
    environment: 'happy-dom',
    include: ['{src,server,scripts}/**/*.test.ts'],
    setupFiles: ['src/test/setup.ts'],
    css: false,
    silent: 'passed-only',
    testTimeout: 30000,
    server: { deps: { inline: ['vant'] } },
  },
})
