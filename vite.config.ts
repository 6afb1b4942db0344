import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import Components from 'unplugin-vue-components/vite'
import { defineConfig } from 'vitest/config'
import { standInServer } from './server/vitePlugin.ts'
import { deploymentSettings } from './src/settings/vitePlugin.ts'

/** The controls that bring texts of their own. */
const withTexts = /^(Area|Cascader|DatePicker|Dialog|List|Picker|PickerGroup|Search|TimePicker|Uploader)$/

/**
 * `<VanButton>` in a template brings the control with the styles that it needs, and its texts. The icon font
 * that those styles name weighs more than a whole page; src/icons.css draws the icons in use.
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

export default defineConfig({
  base: './',
  plugins: [
    deploymentSettings(),
    vue(),
    Components({ dirs: ['src/components'], dts: false, resolvers: [vantControl] }),
    standInServer(),
  ],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  server: { host: true },
  build: {
    // What Chromium 88 and Safari 15.4 understand.
    target: 'es2021',
    cssTarget: ['chrome88', 'safari15.4'],
    modulePreload: { polyfill: false },
    chunkSizeWarningLimit: 1500,
    license: { fileName: 'licences.md' },
  },
  test: {
    environment: 'happy-dom',
    include: ['{src,server}/**/*.test.ts'],
    setupFiles: ['src/test/setup.ts'],
    css: false,
    silent: 'passed-only',
    testTimeout: 30000,
    server: { deps: { inline: ['vant'] } },
  },
})
