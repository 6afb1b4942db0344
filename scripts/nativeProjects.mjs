// Adds what the app needs, such as permissions, to the native projects. Capacitor runs this after `add` and `sync`.
import { copyFileSync, existsSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'

const nearby = '用于查找附近的小区和车位 · To find communities and parking nearby'

/** The texts that an iPhone shows when it asks for a permission. It ends an app that asks without one. */
const usageDescriptions = {
  NSBluetoothAlwaysUsageDescription: '用于蓝牙开门和设置门禁设备 · To open doors and set up door devices',
  NSCameraUsageDescription: '用于扫码、拍照和视频通话 · To scan codes, take photos and make video calls',
  // The app never asks for this, but the App Store requires the text because of the location plug-in.
  NSLocationAlwaysAndWhenInUseUsageDescription: nearby,
  NSLocationWhenInUseUsageDescription: nearby,
  NSMicrophoneUsageDescription: '用于与门口机和物业通话 · To talk to door stations and the property office',
  NSPhotoLibraryAddUsageDescription: '用于保存图片到相册 · To save pictures to your photos',
  NSPhotoLibraryUsageDescription: '用于选择和上传图片 · To choose and upload pictures',
}

/** The app's languages. In any other, an iPhone shows its own buttons, such as the camera's, in English. */
const languages = 'zh-Hans zh-Hant en de el es fr he it ja pt-PT ru th tr'.split(' ')

/** The last Android API level that needs each permission; 0: all levels. Plug-ins add others. */
const permissions = {
  ACCESS_COARSE_LOCATION: 0,
  ACCESS_FINE_LOCATION: 0,
  BLUETOOTH_ADVERTISE: 0,
  BLUETOOTH_CONNECT: 0,
  BLUETOOTH_SCAN: 0,
  CAMERA: 0,
  MODIFY_AUDIO_SETTINGS: 0,
  POST_NOTIFICATIONS: 0,
  READ_EXTERNAL_STORAGE: 32,
  RECORD_AUDIO: 0,
  WRITE_EXTERNAL_STORAGE: 29,
}

/** Apps that this app looks for: the iOS scheme and the Android package. */
const otherApps = { 'openApp.jdMobile': 'com.jingdong.app.mall' }

/** Inserts the entries that the file lacks before the last `end`. */
function complete(file, end, entries) {
  if (!existsSync(file)) return
  const text = readFileSync(file, 'utf8')
  const missing = Object.entries(entries).filter(([name]) => !text.includes(name))
  if (!missing.length) return
  const at = text.lastIndexOf(end)
  writeFileSync(file, text.slice(0, at) + missing.map(([, entry]) => `${entry}\n`).join('') + text.slice(at))
  console.log(`${file}: ${missing.map(([name]) => name).join(', ')}`)
}

const list = (key, texts) =>
  `\t<key>${key}</key>\n\t<array>${texts.map((text) => `<string>${text}</string>`).join('')}</array>`
complete('ios/App/App/Info.plist', '</dict>', {
  ...Object.fromEntries(
    Object.entries(usageDescriptions).map(([key, text]) => [
      key,
      `\t<key>${key}</key>\n\t<string>${text}</string>`,
    ]),
  ),
  CFBundleLocalizations: list('CFBundleLocalizations', languages),
  LSApplicationQueriesSchemes: list('LSApplicationQueriesSchemes', Object.keys(otherApps)),
})

const packages = Object.values(otherApps).map((name) => `<package android:name="${name}" />`)
complete('android/app/src/main/AndroidManifest.xml', '</manifest>', {
  ...Object.fromEntries(
    Object.entries(permissions).map(([name, last]) => [
      `android.permission.${name}`,
      `    <uses-permission android:name="android.permission.${name}"${last ? ` android:maxSdkVersion="${last}"` : ''} />`,
    ]),
  ),
  '<queries>': `    <queries>${packages.join('')}</queries>`,
})

/** Changes something that comes from Capacitor's template. */
function change(file, from, to) {
  if (existsSync(file)) writeFileSync(file, readFileSync(file, 'utf8').replace(from, to))
}
// Android 8: the plug-ins for scanning codes and for web pages don't build for older versions.
change('android/variables.gradle', /(?<=minSdkVersion = )2[0-5]\b/, '26')
// Otherwise a phone with a dark theme shows the status bar's dark text on black.
change('android/app/src/main/res/values/styles.xml', 'DayNight', 'Light')

/**
 * Makes a change that keeps users safe, unless the file already contains `safe`. Stops if the template no longer fits, so
 * that no app is built without the change.
 */
function secure(folder, name, from, to, safe = to) {
  const [platform] = folder.split('/')
  if (!existsSync(platform)) return
  const path = readdirSync(folder, { recursive: true }).find((path) => path.endsWith(name))
  const file = `${folder}/${path}`
  const text = path ? readFileSync(file, 'utf8') : ''
  if (text.includes(safe)) return
  if (!text.includes(from))
    throw new Error(`${name} lacks "${from}". Adapt scripts/nativeProjects.mjs to it.`)
  writeFileSync(file, text.replace(from, to))
}
// When Android restarts an app that it has ended, or that the user opens from the recent apps, it passes the previous
// link again. That link has already been followed, perhaps by another user.
const fromRecentApps =
  '(getIntent().getFlags() & android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0'
secure(
  'android/app/src/main/java',
  'MainActivity.java',
  'BridgeActivity {}',
  `BridgeActivity {
    @Override
    protected void onCreate(android.os.Bundle kept) {
        if (kept != null || ${fromRecentApps}) getIntent().setData(null);
        super.onCreate(kept);
    }
}`,
  // Developers add their plug-ins to the method, and Android Studio may shorten the long names in it.
  'FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY',
)
// Only this controller ignores calls from web pages in frames.
secure('ios/App/App', 'SceneDelegate.swift', 'CAPBridgeViewController()', 'AppViewController()')

// The native projects get the version that the app itself shows.
const own = process.env.HESTREL_SETTINGS ?? 'settings.json'
const settings = existsSync(own) ? JSON.parse(readFileSync(own, 'utf8')) : {}
const base = readFileSync('src/settings/base.ts', 'utf8')
const setting = (name) => String(settings[name] ?? new RegExp(`\\b${name}: '([\\d.]+)'`).exec(base)[1])
change('android/app/build.gradle', /(?<=versionName )".*"/, `"${setting('appVersion')}"`)
change('android/app/build.gradle', /(?<=versionCode )\d+/, setting('versionCode'))
const project = 'ios/App/App.xcodeproj/project.pbxproj'
change(project, /(?<=MARKETING_VERSION = )[\d.]+/g, setting('appVersion'))
change(project, /(?<=CURRENT_PROJECT_VERSION = )\d+/g, setting('versionCode'))

/** Adds a file from `scripts/iphone` to the Xcode project: copies each line that names its neighbour, with new ids. */
function addFile(name, neighbour) {
  if (!existsSync(project) || readFileSync(project, 'utf8').includes(name)) return
  copyFileSync(`scripts/iphone/${name}`, `ios/App/App/${name}`)
  const lines = new RegExp(`.* ${neighbour} .*\n`, 'g')
  change(project, lines, (line) => line + line.replaceAll(neighbour, name).replace(/..(?= \/\*)/g, 'E5'))
}
addFile('PrivacyInfo.xcprivacy', 'config.xml')
addFile('AppViewController.swift', 'AppDelegate.swift')
