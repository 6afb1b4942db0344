import settings from 'virtual:settings'
import type { Settings } from './base'

export type { Settings }

/** The settings of this deployment. They are part of the build and never change. */
export const uniEnvConfigParams: Readonly<Settings> = settings

export const $getConfigParam = () => uniEnvConfigParams
