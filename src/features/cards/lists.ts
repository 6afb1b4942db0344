import type { Rows } from '@/components'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import type { Answer } from '@/request'

/** Rows of a community. Who has none is told so, and nothing is asked. */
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
