// Simulates a phone with the installed app, behind Capacitor's real bridge. Android passes calls as JSON text, iOS
// clones them. Plug-ins and methods that aren't defined here are missing on the phone.
import { readFileSync } from 'node:fs'
import type { AppPlugin } from '@capacitor/app'
import type { BluetoothLePlugin } from '@capacitor-community/bluetooth-le'
import type { KeepAwakePlugin } from '@capacitor-community/keep-awake'
import type { CameraPlugin } from '@capacitor/camera'
import type { CapacitorHttp } from '@capacitor/core'
import type { DevicePlugin } from '@capacitor/device'
import type { NetworkPlugin } from '@capacitor/network'
import type { PreferencesPlugin } from '@capacitor/preferences'
import type { ScreenOrientationPlugin } from '@capacitor/screen-orientation'
import { expect, onTestFinished } from 'vitest'
import type { ChatApp } from '../src/platform/chatApp'
import type {
  DeviceMethods,
  IntercomMethods,
  LanguageMethods,
  PermissionMethods,
  PushMethods,
} from '../src/platform/makerPluginMethods'
import type { PushClient } from '../src/platform/push'
import { usePhones } from './phone'
import { appAddress } from './server'

export type System = 'android' | 'ios'

interface Phone {
  brand: string
  /** The link that has started the app. `getLaunchUrl` always returns it, but the phone announces it only once. */
  link?: string
  /** The contents of the app's files and of the key store. */
  files: Map<string, string>
  keys: Map<string, string>
  /** The pictures that the user picks, by name. Those without content can't be read. */
  pickedPictures: Map<string, Buffer | undefined>
}

type Plugin = Record<string, (options: never) => unknown>

/** Wraps the maker's methods, which take a list of arguments and answer with an error code. */
const maker = (methods: object): Plugin =>
  Object.fromEntries(
    Object.entries(methods).map(([name, run]) => [
      name,
      ({ arguments: given }: { arguments: unknown[] }) => ({ errorCode: 0, data: run(...given) }),
    ]),
  )

const filesAddress = 'https://localhost/_capacitor_file_/'

interface FormEntry {
  key: string
  value: string
  type: 'string' | 'base64File'
  contentType: string
  fileName: string
}

function readForm(entries: FormEntry[]) {
  const form = new FormData()
  for (const { key, value, type, contentType, fileName } of entries) {
    if (type === 'string') form.append(key, value)
    else form.append(key, new File([Buffer.from(value, 'base64')], fileName, { type: contentType }))
  }
  return form
}

function simulatedPlugins(system: System, phone: Phone): Record<string, Plugin> {
  const { files, keys, pickedPictures } = phone
  const intercom = {
    initVarnockVPhoneSDK() {},
    setOfflineTips() {},
    setCodecMime() {},
    loginVPhoneServer() {},
    autoStartFunctionEnable() {},
  } satisfies Partial<IntercomMethods>
  const push = {
    initPushSDK() {},
    registerPushSDK() {},
    addPushListener: () => ({}),
  } satisfies PushMethods

  let wantsToPay = true

  return {
    App: {
      getLaunchUrl: async () => (phone.link ? { url: phone.link } : undefined),
      minimizeApp: async () => {},
    } satisfies Partial<AppPlugin>,
    Preferences: {
      keys: async () => ({ keys: [...files.keys()] }),
      get: async ({ key }) => ({ value: files.get(key) ?? null }),
      set: async ({ key, value }) => void files.set(key, value),
      remove: async ({ key }) => void files.delete(key),
    } satisfies Partial<PreferencesPlugin>,
    SecureStorage: {
      internalGetItem: (entry: { prefixedKey: string }) => ({ data: keys.get(entry.prefixedKey) ?? null }),
      internalSetItem: (entry: { prefixedKey: string; data: string }) =>
        void keys.set(entry.prefixedKey, entry.data),
    },
    Device: {
      getInfo: async () => ({
        model: 'One',
        manufacturer: phone.brand,
        platform: system,
        operatingSystem: system,
        osVersion: '17',
        isVirtual: false,
        webViewVersion: '130',
      }),
      getId: async () => ({ identifier: '0f5a' }),
    } satisfies Partial<DevicePlugin>,
    CapacitorHttp: {
      async request({ url, method, headers, data, dataType }) {
        const isForm = dataType === 'formData'
        // `fetch` must set this header itself, as it contains the boundary of the form.
        if (isForm) delete headers!['content-type']
        const answer = await fetch(url, { method, headers, body: isForm ? readForm(data) : data })
        const isJson = answer.headers.get('content-type')?.includes('application/json')
        return {
          url,
          status: answer.status,
          headers: Object.fromEntries(answer.headers),
          data: await (isJson ? answer.json() : answer.text()),
        }
      },
    } satisfies Partial<typeof CapacitorHttp>,
    Camera: {
      chooseFromGallery: async () => ({
        results: [...pickedPictures.keys()].map((name) => ({
          type: 0,
          saved: false,
          webPath: filesAddress + name,
        })),
      }),
    } satisfies Partial<CameraPlugin>,
    Network: {
      // Android reports no connection if it can't reach its own test server.
      getStatus: async () => ({ connected: system === 'ios', connectionType: 'wifi' }),
    } satisfies Partial<NetworkPlugin>,
    ScreenOrientation: { lock: async () => {} } satisfies Partial<ScreenOrientationPlugin>,
    KeepAwake: { keepAwake: async () => {}, allowSleep: async () => {} } satisfies Partial<KeepAwakePlugin>,
    BluetoothLe: {
      initialize: async () => {},
      isEnabled: async () => ({ value: true }),
    } satisfies Partial<BluetoothLePlugin>,
    ChatApp: {
      signIn: async () => ({ code: 'sample-code' }),
      // The user cancels the first payment, then every other one.
      async pay({ package: order }) {
        wantsToPay = !wantsToPay
        if (!wantsToPay) throw Object.assign(new Error('changed'), { code: 'CANCELLED' })
        await fetch(`${appAddress}payConfig/web/paid`, {
          method: 'POST',
          body: new URLSearchParams({ order }),
        })
      },
    } satisfies Partial<ChatApp>,
    PushClient: {
      createChannel: async () => {},
      register: async () => ({ clientId: 'sample-client' }),
    } satisfies Partial<PushClient>,

    'Varnock-Bluetooth-Plugin': maker({
      initEID() {},
      initBluetooth() {},
      loginServer() {},
      blueToothScanDevice: () => [],
      blueToothOpenDoor() {},
      getRecentOpenDoorRecordFromDevice: () => [{ type: 1, result: 0, date: '20990102030405' }],
    } satisfies Partial<DeviceMethods>),
    ...(system === 'ios'
      ? { 'Varnock-VPhone-Plugin': maker({ ...intercom, ...push }) }
      : {
          'Varnock-VPhone-Plugin': maker(intercom),
          'Varnock-Push-Plugin': maker(push),
          'Varnock-Permission-Plugin': maker({
            obtainBluetoothpermission() {},
            obtainAllpermission() {},
          } satisfies PermissionMethods),
          'Varnock-Language-Plugin': maker({
            getSystemLanguage: () => ({ language: 'zh_CN' }),
          } satisfies LanguageMethods),
        }),
  }
}

/** These plug-ins open another screen, and the phone hides the app meanwhile. */
const covering = ['Camera', 'ChatApp']

/** These methods can answer many times, all others only once. */
const isListening = (method: string) => method.endsWith('Listener')

const bridges = {
  android: {
    file: 'android/capacitor/src/main/assets/native-bridge.js',
    start: `
      androidBridge = { postMessage: pass }
      CapacitorHttpAndroidInterface = { isEnabled: () => true }`,
  },
  ios: {
    file: 'ios/Capacitor/Capacitor/assets/native-bridge.js',
    start: `
      webkit = { messageHandlers: { bridge: { postMessage: (call) => pass(JSON.stringify(structuredClone(call))) } } }
      CapacitorNativeConfig = { httpEnabled: true }`,
  },
}

/** The script that the shell runs before the app. */
function shellScript(system: System, plugins: Record<string, Plugin>) {
  const { file, start } = bridges[system]
  const headers = Object.entries(plugins).map(([name, methods]) => ({
    name,
    methods: ['addListener', ...Object.keys(methods)].map((method) => ({
      name: method,
      rtype: isListening(method) ? 'callback' : 'promise',
    })),
  }))
  return `{
    const pass = async (call) => {
      const answer = await callPhone(call)
      if (answer) Capacitor.fromNative(answer)
    }
    ${start}
    let isHidden = false
    Object.defineProperty(document, 'visibilityState', { get: () => (isHidden ? 'hidden' : 'visible') })
    hideApp = (hides) => {
      isHidden = hides
      document.dispatchEvent(new Event('visibilitychange'))
    }
    WEBVIEW_SERVER_URL = 'https://localhost'
    Capacitor = { Plugins: {}, PluginHeaders: ${JSON.stringify(headers)} }
    ${readFileSync(`node_modules/@capacitor/${file}`, 'utf8')}
    for (const { name, methods } of Capacitor.PluginHeaders) {
      const plugin = (Capacitor.Plugins[name] = {})
      for (const { name: method, rtype } of methods)
        plugin[method] = (options, tell) =>
          rtype === 'promise'
            ? Capacitor.nativePromise(name, method, options)
            : Capacitor.nativeCallback(name, method, options, tell)
      plugin.addListener = (event, tell) => Capacitor.addListener(name, event, tell)
    }
  }`
}

declare const Capacitor: { fromNative(answer: object): void }
declare const hideApp: (hides: boolean) => void

/** Like `usePhones`, but with the app in its native shell. Errors that the app doesn't catch fail the journey. */
export function useShells() {
  const { openApp } = usePhones()

  return async function startApp(system: System, brand = system === 'ios' ? 'Apple' : 'Phones') {
    const phone: Phone = { brand, files: new Map(), keys: new Map(), pickedPictures: new Map() }
    const plugins = simulatedPlugins(system, phone)
    const calls: string[] = []
    const listeners = new Map<string, string>()
    const errors: Error[] = []
    let announced: string | undefined

    async function answer(call: string) {
      const { callbackId, pluginId, methodName, options } = JSON.parse(call)
      const name = `${pluginId}.${options.eventName ?? methodName}`
      const answered = (data: unknown) => ({ callbackId, success: true, data })
      if (isListening(methodName)) {
        listeners.set(name, callbackId)
        if (name !== 'App.appUrlOpen' || !announced) return
        const url = announced
        announced = undefined
        return answered({ url })
      }
      const run = plugins[pluginId]?.[methodName]
      if (!run) return
      const covers = covering.includes(pluginId)
      if (covers) await page.evaluate(() => hideApp(true))
      try {
        const data = await run(options as never)
        calls.push(options.url ? `${name} ${options.url}` : name)
        return answered(data)
      } catch (error) {
        const { message, code } = error as Error & { code?: string }
        return { callbackId, success: false, error: { message, code } }
      } finally {
        if (covers) await page.evaluate(() => hideApp(false))
      }
    }

    const page = await openApp('', {}, async (page) => {
      page.on('pageerror', (error) => errors.push(error))
      await page.exposeFunction('callPhone', answer)
      await page.addInitScript({ content: shellScript(system, plugins) })
      await page.route(`${filesAddress}*`, (route) => {
        const body = phone.pickedPictures.get(route.request().url().slice(filesAddress.length))
        const headers = { 'access-control-allow-origin': '*' }
        return route.fulfill(body ? { headers, body, contentType: 'image/jpeg' } : { headers, status: 404 })
      })
    })
    onTestFinished(() => expect(errors).toEqual([]))

    return {
      page,
      files: phone.files,
      pickedPictures: phone.pickedPictures,
      /** The successful plug-in calls so far, such as "Device.getInfo", followed by the address if they have one. */
      calls,

      /** Sends an event to the app as soon as it listens. */
      async tell(name: string, data: object = {}) {
        await expect.poll(() => listeners.has(name)).toBe(true)
        const event = { callbackId: listeners.get(name), success: true, data }
        await page.evaluate((event) => Capacitor.fromNative(event), event)
      },

      /** Restarts the app, optionally from a link. */
      async restart(link?: string) {
        const address = page.url()
        await page.goto('about:blank')
        listeners.clear()
        phone.link = announced = link
        await page.goto(address)
      },
    }
  }
}
