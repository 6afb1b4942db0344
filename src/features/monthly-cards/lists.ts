import type { Rows } from '@/components'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import type { Answer } from '@/request'

/** Wraps a loader for `usePagedList`. Without a community, the user gets a message and nothing is loaded. */
export const inCommunity =
  <Row>(
    communityId: string | undefined,
    load: (id: string, currPage: number) => Promise<Answer<Rows<Row>>>,
  ) =>
  async (currPage: number): Promise<Answer<Rows<Row>>> => {
    if (communityId) return load(communityId, currPage)
    $showToast($t('no_community', '暂无绑定小区'))
    return { code: 0, msg: '', data: [] }
  }
