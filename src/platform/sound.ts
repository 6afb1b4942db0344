import { $showErrorLog } from './log'

/** Plays a sound file at once, over any that still sounds. */
export function playSound(address: string) {
  new Audio(address).play().catch((error) => $showErrorLog('sound not played', String(error)))
}
