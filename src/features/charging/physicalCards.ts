// Cards that start a charge when the user holds them to a charger. They are bound to the account.
import { request, load, recoverIfLost } from '@/request'

export interface PhysicalCard {
  id: string
  cardNo: string
  bindTime?: string
}

export const fetchPhysicalCards = (currPage: number) =>
  load<{ list: PhysicalCard[] }>('/payCard/app/list', { descs: 'id', pageSize: 10, currPage })
export const bindCard = (cardNo: string) =>
  recoverIfLost(
    request('/payCard/app/bind', { cardNo }),
    async () => !!(await fetchPhysicalCards(1)).data?.list?.some((card) => card.cardNo === cardNo),
  )
export const unbindCard = ({ id }: PhysicalCard) => request('/payCard/app/unBind', { id })
