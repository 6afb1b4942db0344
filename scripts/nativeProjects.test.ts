import { execFileSync } from 'node:child_process'
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'

const androidStart = 'android/app/src/main/java/com/getcapacitor/myapp/MainActivity.java'
const iphoneStart = 'ios/App/App/SceneDelegate.swift'
const iphonePlugins = 'ios/App/App/AppViewController.swift'
const iphoneProject = 'ios/App/App.xcodeproj/project.pbxproj'

/** Adds both native projects from Capacitor's templates to a folder of their own. */
function addProjects() {
  const folder = mkdtempSync(join(tmpdir(), 'native-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  for (const own of ['scripts', 'src/settings']) cpSync(own, join(folder, own), { recursive: true })
  for (const [platform, template] of [
    ['android', 'android'],
    ['ios', 'ios-spm'],
  ] as const) {
    const archive = resolve(`node_modules/@capacitor/cli/assets/${template}-template.tar.gz`)
    mkdirSync(join(folder, platform))
    execFileSync('tar', ['-xzf', archive, '-C', join(folder, platform)])
  }
  const read = (file: string) => readFileSync(join(folder, file), 'utf8')
  return {
    read,
    replace: (file: string, from: string, to: string) =>
      writeFileSync(join(folder, file), read(file).replace(from, to)),
    sync: () =>
      execFileSync(process.execPath, ['scripts/nativeProjects.mjs'], { cwd: folder, stdio: 'pipe' }),
  }
}

test('the apps stay protected from old links and foreign frames, and keep their plug-ins', () => {
  const { read, replace, sync } = addProjects()
  sync()
  replace(androidStart, 'super.onCreate', 'registerPlugin(Doors.class);\n        super.onCreate')
  replace(iphonePlugins, 'let messages', 'bridge?.registerPluginInstance(Doors())\n        let messages')
  const files = [androidStart, iphoneStart, iphonePlugins, iphoneProject]
  const registered = files.map(read)
  sync()
  expect(files.map(read)).toEqual(registered)

  expect(read(androidStart).match(/void onCreate|setData\(null\)|registerPlugin/g)).toEqual([
    'void onCreate',
    'setData(null)',
    'registerPlugin',
  ])
  expect(read(iphoneStart)).toContain('= AppViewController()')
  expect(read(iphonePlugins)).toContain('guard message.frameInfo.isMainFrame')
  expect(read(iphoneProject)).toContain('AppViewController.swift in Sources')
})

test.each([
  [androidStart, 'BridgeActivity {}'],
  [iphoneStart, 'CAPBridgeViewController()'],
])('no app is built without its protection if Capacitor changes %s', (file, expected) => {
  const { replace, sync } = addProjects()
  replace(file, expected, 'NewTemplate')
  expect(sync).toThrow(`lacks "${expected}"`)
})
