// The access-control maker's plug-ins for doors, calls, push, permissions and language. The shell provides them under
// these names; where the phone is simulated, `simulatedDoors` replaces them.
import {
  errorCodes,
  type DeviceMethods,
  type IntercomMethods,
  type LanguageMethods,
  type PermissionMethods,
  type Plugin,
  type PluginAnswer,
  type PushMethods,
  type VideoRoomMethods,
} from './makerPluginMethods'
import { inShell, phoneSystem, simulatesPhone } from './shell'
import { shellPlugin } from './shellPlugin'

export * from './makerPluginMethods'

/** False in an ordinary browser, which can't open doors or take calls. */
export const hasMakerPlugins = inShell || simulatesPhone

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

/** Some methods answer with JSON text. An answer without a code, such as a push message, doesn't count as a success. */
function read(answer: unknown): PluginAnswer {
  const value = typeof answer === 'string' && answer.startsWith('{') ? readText(answer) : answer
  return typeof value === 'object' && value && 'errorCode' in value
    ? (value as PluginAnswer)
    : { errorCode: errorCodes.failed, data: value }
}

type Signature = (...args: never[]) => unknown

function makerPlugin<Methods extends { [Name in keyof Methods]: Signature }>(name: string) {
  type Name = keyof Methods & string
  type Arguments<M extends Name> = Parameters<Methods[M]>
  type Answer<M extends Name> = PluginAnswer<ReturnType<Methods[M]>>

  /** Calls `onAnswer` with every answer. Returns false if the installed app lacks the method. */
  async function listen<M extends Name>(
    method: M,
    args: Arguments<M>,
    onAnswer: (answer: Answer<M>) => void,
  ) {
    const plugin = await find(name)
    const run = plugin?.[method]
    if (!run) return false
    const receive = (answer: unknown) => onAnswer(read(answer) as Answer<M>)
    // An iPhone accepts only plain objects, not Vue's reactive ones.
    const plain = JSON.parse(JSON.stringify(args)) as unknown[]
    const result = run.call(plugin, { arguments: plain }, receive)
    if (result instanceof Promise) {
      result.then(receive, ({ message }: Error) =>
        receive({ errorCode: errorCodes.failed, data: undefined, msg: message }),
      )
    }
    return true
  }

  /**
   * Passes every answer to `isLast` and resolves with the first one for which that is true, or with undefined if the
   * installed app lacks the method. After `timeLimit` ms without an answer, it assumes `timedOut`.
   */
  const follow = <M extends Name>(
    method: M,
    args: Arguments<M>,
    isLast: (answer: Answer<M>) => boolean,
    timeLimit = 60000,
  ) =>
    new Promise<Answer<M> | undefined>((resolve, reject) => {
      let timer: ReturnType<typeof setTimeout>
      let isOver = false
      const wait = () => {
        timer = setTimeout(take, timeLimit, { errorCode: errorCodes.timedOut } as Answer<M>)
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

    /** Like `follow`, for methods that answer once. */
    ask: <M extends Name>(method: M, args: Arguments<M>, timeLimit?: number) =>
      follow(method, args, () => true, timeLimit),

    /** Calls a method that has no answer. Returns false if the installed app lacks the method. */
    tell: <M extends Name>(method: M, ...args: Arguments<M>) => listen(method, args, () => {}),

    offers: async (method: Name) => !!(await find(name))?.[method],
  }
}

export const bluetoothPlugin = makerPlugin<DeviceMethods>('Varnock-Bluetooth-Plugin')
export const intercomPlugin = makerPlugin<IntercomMethods>('Varnock-VPhone-Plugin')
/** On iOS, push messages come through the intercom plug-in. */
export const pushPlugin = makerPlugin<PushMethods>(
  phoneSystem === 'ios' ? 'Varnock-VPhone-Plugin' : 'Varnock-Push-Plugin',
)
export const permissionPlugin = makerPlugin<PermissionMethods>('Varnock-Permission-Plugin')
export const languagePlugin = makerPlugin<LanguageMethods>('Varnock-Language-Plugin')
/** The call screen for doors whose `intercomMode` is 1. */
export const videoRoomPlugin = makerPlugin<VideoRoomMethods>('Varnock-Trtc-Plugin')
