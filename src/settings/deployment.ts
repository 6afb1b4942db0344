import {
  baseSettings,
  deploymentForms,
  environmentOverrides,
  type DeploymentValues,
  type Environment,
  type Settings,
} from './base.ts'

type SettingsFile = Partial<Settings> & { environments?: Partial<Record<Environment, Partial<Settings>>> }

/**
 * Builds the settings from the text of a deployment's settings file. The active environment's values replace the
 * file's, which replace those in `base.ts`; lists aren't merged. Unknown fields are left out, so that a secret kept in
 * the file for another purpose stays out of the app.
 */
export function buildSettings(text: string, environment: Environment): Settings {
  let file: SettingsFile
  try {
    file = JSON.parse(text)
  } catch {
    // The parser's message quotes the file, which contains secrets.
    throw new Error('is not valid JSON')
  }
  const values = {
    ...baseSettings,
    ...file,
    ...environmentOverrides[environment],
    ...file.environments?.[environment],
  }
  const wrong = Object.entries(deploymentForms)
    .filter(([name, form]) => {
      const value: unknown = values[name as keyof DeploymentValues]
      return form === 'list' ? !Array.isArray(value) : typeof value !== 'string' || !form.test(value)
    })
    .map(([name]) => name)
  if (wrong.length > 0) throw new Error(`lacks these values or has them in another form: ${wrong.join(', ')}`)

  // If the server issues the passes, the app doesn't need the key, and nobody can extract it.
  if (values.callPassOperation) values.TRTCSECRET = ''

  const settingNames = new Set([...Object.keys(baseSettings), ...Object.keys(deploymentForms)])
  const { environments = {}, ...others } = values
  const unused = [
    ...Object.keys(others).filter((name) => !settingNames.has(name)),
    ...Object.keys(environments).filter((name) => !Object.hasOwn(environmentOverrides, name)),
  ]
  if (unused.length > 0) console.warn(`Nothing reads these settings: ${unused.join(', ')}`)
  return Object.fromEntries(
    Object.entries(values).filter(([name]) => settingNames.has(name)),
  ) as unknown as Settings
}
