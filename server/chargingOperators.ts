// Operators of charging sites. Only they may manage a site.
import type { Person } from './people.ts'
import { refuse, type Handler } from './reply.ts'

/** The communities whose charging sites a person runs, by the person's id. They needn't live or work there. */
const sites: Record<string, string[]> = { 1002: ['201', '202'] }

export const isSiteOperator = (user: Person, communityId: string | undefined) =>
  sites[user.id]?.includes(communityId ?? '') ?? false

const rights = [
  'chg:chgDevice',
  'chg:chgInfo',
  'chg:chgChargeOrder',
  'chg:chgFeePatternTimePeriod',
  'chg:whitelistManage',
  'park:parkFinanceReport',
]
export const rightsAtSite = (user: Person, communityId?: string) =>
  isSiteOperator(user, communityId) ? rights : []

/** Only for operators of the site. The header must name the same community as the parameters. */
export const forOperators =
  (respond: Handler): Handler =>
  (ask) => {
    const { communityId } = ask.params
    return isSiteOperator(ask.user, communityId) && ask.headers.get('communityId') === communityId
      ? respond(ask)
      : refuse('您没有该站点的权限')
  }
