import { doorCodes } from './publicDoorCodes.ts'
import { openings } from './openings.ts'
import { applications, faces, memberships } from './memberships.ts'
import { people } from './people.ts'
import { doors } from './devices.ts'
import { buildings, communities, rooms } from './places.ts'
import { tickets } from './feedback.ts'

const renewals: (() => void)[] = []

/** Creates state that changes while the app is used, and starts afresh with the process. */
export function createStore<Store extends object>(samples: () => Store): Store {
  // Clones the samples, as some are constants that would otherwise keep their changes.
  const fresh = () => structuredClone(samples())
  const store = fresh()
  renewals.push(() => void Object.assign(store, fresh()))
  return store
}

/** Restores the initial state, for tests. */
export const resetState = () => renewals.forEach((renew) => renew())

/** The state that several files of operations share. */
export const state = createStore(() => ({
  people,
  communities,
  buildings,
  rooms,
  memberships,
  faces,
  applications,
  doors,
  doorCodes,
  openings,
  tickets,
  /** The notices that each user wants, by the user's id. */
  notices: {} as Record<string, Record<string, number>>,
  /** When each verification code expires, by phone number or e-mail address. */
  codes: {} as Record<string, number>,
}))

let lastId = 100_000
/** An id that no other record has. */
export const newId = () => String(++lastId)
