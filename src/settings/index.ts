import settings from 'virtual:settings'
import type { Settings } from './base'

export type { Settings }

/** The settings of this deployment, complete before any other code runs and never changed afterwards. */
export const uniEnvConfigParams: Readonly<Settings> = settings

export const $getConfigParam = () => uniEnvConfigParams
