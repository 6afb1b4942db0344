// The access-control maker's plug-ins for doors, calls, push, permission and language. The shell carries them
// under their names; where the phone is simulated other ones answer, and nobody above can tell which.
import type {
  DeviceMethods,
  IntercomMethods,
  LanguageMethods,
  PermissionMethods,
  Plugin,
  PluginAnswer,
  PushMethods,
  VideoRoomMethods,
} from './makerPluginMethods'
import { inShell, phoneSystem, simulatesPhone } from './shell'
import { shellPlugin } from './shellPlugin'

export type * from './makerPluginMethods'

/** False in an ordinary browser, where nothing of doors and calls can be started. */
export const hasMakerPlugins = inShell || simulatesPhone

/** What a plug-in gives when it fails without a code of its own. */
const failed = -10000
const noAnswerInTime = 48

async function find(name: string): Promise<Plugin | undefined> {
  if (!simulatesPhone) return shellPlugin<Plugin>(name)
  const { simulatedPlugins } = await import('./simulatedDoors')
  return simulatedPlugins[name]
}

function readText(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Some methods answer in JSON text. What comes without a code, as push messages do, is data and no success. */
function read(answer: unknown): PluginAnswer {
  const value = typeof answer === 'string' && answer.startsWith('{') ? readText(answer) : answer
  return typeof value === 'object' && value && 'errorCode' in value
    ? (value as PluginAnswer)
    : { errorCode: failed, data: value }
}

type Signature = (...args: never[]) => unknown

function makerPlugin<Methods extends { [Name in keyof Methods]: Signature }>(name: string) {
  type Name = keyof Methods & string
  type Arguments<M extends Name> = Parameters<Methods[M]>
  type Answer<M extends Name> = PluginAnswer<ReturnType<Methods[M]>>

  /** Hands every answer to `tell`. False when the installed app lacks the method. */
  async function listen<M extends Name>(method: M, args: Arguments<M>, tell: (answer: Answer<M>) => void) {
    const plugin = await find(name)
    const run = plugin?.[method]
    if (!run) return false
    const told = (answer: unknown) => tell(read(answer) as Answer<M>)
    // An iPhone takes plain records alone, not those that a page watches.
    const plain = JSON.parse(JSON.stringify(args)) as unknown[]
    const result = run.call(plugin, { arguments: plain }, told)
    if (result instanceof Promise) {
      result.then(told, ({ message }: Error) => told({ errorCode: failed, data: undefined, msg: message }))
    }
    return true
  }

  /**
   * Hands every answer to `isLast` and ends with the one that it takes for the last; with nothing when the
   * installed app lacks the method. A plug-in that stays silent for `patience` ms counts as answering 48.
   */
  const follow = <M extends Name>(
    method: M,
    args: Arguments<M>,
    isLast: (answer: Answer<M>) => boolean,
    patience = 60000,
  ) =>
    new Promise<Answer<M> | undefined>((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout>
      let isOver = false
      const wait = () => {
        timer = setTimeout(take, patience, { errorCode: noAnswerInTime } as Answer<M>)
      }
      const take = (answer: Answer<M>) => {
        clearTimeout(timer)
        isOver ||= isLast(answer)
        if (isOver) resolve(answer)
        else wait()
      }
      wait()
      listen(method, args, take).then((offered) => {
        if (offered) return
        clearTimeout(timer)
        resolve(undefined)
      }, reject)
    })

  return {
    listen,
    follow,

    /** As `follow`, for methods that answer once. */
    ask: <M extends Name>(method: M, args: Arguments<M>, patience?: number) =>
      follow(method, args, () => true, patience),

    /** Calls a method that answers nothing. False when the installed app lacks it. */
    tell: <M extends Name>(method: M, ...args: Arguments<M>) => listen(method, args, () => {}),

    offers: async (method: Name) => !!(await find(name))?.[method],
  }
}

export const bluetoothPlugin = makerPlugin<DeviceMethods>('Varnock-Bluetooth-Plugin')
export const intercomPlugin = makerPlugin<IntercomMethods>('Varnock-VPhone-Plugin')
/** On iOS the intercom plug-in brings the push messages. */
export const pushPlugin = makerPlugin<PushMethods>(
  phoneSystem === 'ios' ? 'Varnock-VPhone-Plugin' : 'Varnock-Push-Plugin',
)
export const permissionPlugin = makerPlugin<PermissionMethods>('Varnock-Permission-Plugin')
export const languagePlugin = makerPlugin<LanguageMethods>('Varnock-Language-Plugin')
/** The call screen of doors whose `sipMode` is 1. */
export const videoRoomPlugin = makerPlugin<VideoRoomMethods>('Varnock-Trtc-Plugin')
