import type { Handlers } from './reply.ts'
import { account } from './families/account.ts'
import { doorPages } from './families/doorPages.ts'
import { doors } from './families/doors.ts'
import { feedback } from './families/feedback.ts'
import { home } from './families/home.ts'
import { platform } from './families/platform.ts'
import { publicDoors } from './families/publicDoors.ts'

/** Every operation that the stand-in server answers, by its path. */
export const handlers: Handlers = {
  ...platform,
  ...account,
  ...feedback,
  ...home,
  ...doors,
  ...doorPages,
  ...publicDoors,
}
