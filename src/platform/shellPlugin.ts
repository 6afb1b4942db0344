import { inShell } from './shell'

/** The shell's plug-in of this name. Undefined if the installed app has none, and in a browser. */
export function shellPlugin<Plugin>(name: string): Plugin | undefined {
  if (!inShell) return
  const { Capacitor } = globalThis as unknown as { Capacitor: { Plugins: Record<string, unknown> } }
  return Object.hasOwn(Capacitor.Plugins, name) ? (Capacitor.Plugins[name] as Plugin) : undefined
}
