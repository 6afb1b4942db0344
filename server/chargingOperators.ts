// Who runs which charging site. Nobody else may look after it.
import type { Person } from './people.ts'
import { refuse, type Handler } from './reply.ts'

/** By the person's id: communities, which needn't be those where the person lives or works. */
const sites: Record<string, string[]> = { 1002: ['201', '202'] }

export const runsSite = (user: Person, communityId = '') => sites[user.id]?.includes(communityId) ?? false

const rights = [
  'chg:chgDevice',
  'chg:chgInfo',
  'chg:chgChargeOrder',
  'chg:chgFeePatternTimePeriod',
  'chg:whitelistManage',
  'park:parkFinanceReport',
]
export const rightsAtSite = (user: Person, communityId?: string) =>
  runsSite(user, communityId) ? rights : []

/** The request must speak for the site that it names. */
export const forOperators =
  (respond: Handler): Handler =>
  (ask) => {
    const { communityId } = ask.params
    return runsSite(ask.user, communityId) && ask.headers.get('communityId') === communityId
      ? respond(ask)
      : refuse('您没有该站点的权限')
  }
