import { doorCodes } from './doorCodes.ts'
import { openings } from './openings.ts'
import { applications, faces, memberships } from './memberships.ts'
import { people } from './people.ts'
import { buildings, communities, doors, rooms } from './places.ts'
import { tickets } from './tickets.ts'

const renewals: (() => void)[] = []

/** What a family of the server remembers. It moves as the app is used and starts anew with the process. */
export function keep<Kept extends object>(fresh: () => Kept): Kept {
  const kept = fresh()
  renewals.push(() => void Object.assign(kept, fresh()))
  return kept
}

/** For tests: everything as at the start. */
export const resetState = () => renewals.forEach((renew) => renew())

/** What several families share. */
export const state = keep(() => ({
  ...structuredClone({ people, communities, buildings, rooms, memberships, faces, applications }),
  ...structuredClone({ doors, doorCodes, openings, tickets }),
  /** By the person's id: which notices they want. */
  notices: {} as Record<string, Record<string, number>>,
  /** By phone number or e-mail address: until when the code sent there holds. */
  codes: {} as Record<string, number>,
}))
