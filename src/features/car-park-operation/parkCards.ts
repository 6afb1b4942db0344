// The cards of a car park as its operators see them. Each question names its community: the one that a link has named
// may not be the user's current one.
import type { Rows } from '@/components'
import type { Card } from '@/features/cards'
import { currentCommunity, type HomeRecord } from '@/records'
import { ask } from '@/request'
import type { CardPrices } from './cardTerms'

export interface ParkCard extends Card {
  /** Parking spaces, joined by ",". */
  lot?: string
  /** Areas that it opens, joined by ",". */
  areaIds?: string
  setMeal?: string
  tags?: string
}

export interface Area {
  id: string
  name: string
}

export type CardChoice = { carNo: string; id: string; cardType: string; status: string }

/** What a link's `communityId` or the current community has to say. */
export function parkServer(named?: string) {
  const communityId = named || (currentCommunity()?.id ?? '')
  const header = { communityId: String(communityId) }
  const post = { method: 'POST', header }
  const quietly = { ...post, isShowLoading: false }
  const own = { accessCommunityId: communityId }
  return {
    /** What the user may do there, among others. */
    fetchHome: () =>
      ask<HomeRecord>(
        '/appHomePage/app/getHomePageData',
        { currPage: 1, communityId },
        { header, obj: { monthCardType: 1 } },
      ),
    fetchCards: ({ cardType, ...choice }: CardChoice, currPage: number) =>
      ask<Rows<ParkCard>>(
        '/parkCard/app/listAdmin',
        { ...choice, cardType: cardType === '0' ? '' : cardType, pageSize: 10, currPage, communityId },
        { ...quietly, obj: { monthCardType: 1 } },
      ),
    fetchCard: ({ id }: ParkCard) => ask<ParkCard | undefined>('/parkCard/app/getById', { id }, quietly),
    fetchAreas: () => ask<Area[]>('/parkInfo/app/getAllArea', {}, quietly),
    fetchPrices: () =>
      ask<CardPrices | undefined>('/parkInfo/app/getFunctionConfigByCommunityId', { communityId }, quietly),
    issue: (fields: object) => ask('/parkCard/app/handle', { ...fields, ...own }, post),
    extend: (fields: object) => ask('/parkCard/app/delayAdmin', { ...fields, ...own }, post),
    takeBack: ({ id }: ParkCard) => ask('/parkCard/app/refundAdmin', { id, ...own }, post),
  }
}

export const cardTypes = [
  { key: '1', value: '月卡' },
  { key: '2', value: '短期卡' },
  { key: '3', value: '储值卡' },
]
export const cardTypeText = ({ cardType }: ParkCard) =>
  cardTypes.find(({ key }) => key === String(cardType))?.value ?? '未知'
