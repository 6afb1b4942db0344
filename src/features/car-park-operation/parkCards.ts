// The cards of a car park, for its staff. Every request names the community, because a QR code may have opened the page
// for another one than the current.
import type { Rows } from '@/components'
import type { Card } from '@/features/monthly-cards'
import { currentCommunity, type HomeRecord } from '@/records'
import { request, load } from '@/request'
import type { CardPrices } from './cardTerms'

export interface ParkCard extends Card {
  /** Parking spaces, joined by ",". */
  lot?: string
  /** The ids of the areas where the card is valid, joined by ",". */
  areaIds?: string
  setMeal?: string
  tags?: string
}

export interface Area {
  id: string
  name: string
}

export type CardFilter = { carNo: string; id: string; cardType: string; status: string }

/** The requests for the community that a link or QR code names, or else for the current one. */
export function parkCardRequests(linkedCommunityId?: string) {
  const communityId = linkedCommunityId || (currentCommunity()?.id ?? '')
  const header = { communityId: String(communityId) }
  const post = { method: 'POST', header }
  const own = { accessCommunityId: communityId }
  return {
    /** Loads the community's home record, which includes the user's permissions there. */
    fetchHome: () =>
      request<HomeRecord>(
        '/appHomePage/app/getHomePageData',
        { currPage: 1, communityId },
        { header, obj: { monthCardType: 1 } },
      ),
    fetchCards: ({ cardType, ...filter }: CardFilter, currPage: number) =>
      load<Rows<ParkCard>>(
        '/parkCard/app/listAdmin',
        { ...filter, cardType: cardType === '0' ? '' : cardType, pageSize: 10, currPage, communityId },
        { ...post, obj: { monthCardType: 1 } },
      ),
    fetchCard: ({ id }: ParkCard) => load<ParkCard | undefined>('/parkCard/app/getById', { id }, post),
    fetchAreas: () => load<Area[]>('/parkInfo/app/getAllArea', {}, post),
    fetchPrices: () =>
      load<CardPrices | undefined>('/parkInfo/app/getFunctionConfigByCommunityId', { communityId }, post),
    issue: (fields: object) => request('/parkCard/app/handle', { ...fields, ...own }, post),
    extend: (fields: object) => request('/parkCard/app/delayAdmin', { ...fields, ...own }, post),
    takeBack: ({ id }: ParkCard) => request('/parkCard/app/refundAdmin', { id, ...own }, post),
  }
}

export const cardTypes = [
  { key: '1', value: '月卡' },
  { key: '2', value: '短期卡' },
  { key: '3', value: '储值卡' },
]
export const cardTypeText = ({ cardType }: ParkCard) =>
  cardTypes.find(({ key }) => key === String(cardType))?.value ?? '未知'
