// Cards that start a charge when the user holds them to a charger. They are bound to the account.
import type { Rows } from '@/components'
import { request, load } from '@/request'

export interface PhysicalCard {
  id: string
  cardNo: string
  bindTime?: string
}

export const fetchPhysicalCards = (currPage: number) =>
  load<Rows<PhysicalCard>>('/payCard/app/list', { descs: 'id', pageSize: 10, currPage })
export const bindCard = (cardNo: string) => request('/payCard/app/bind', { cardNo })
export const unbindCard = ({ id }: PhysicalCard) => request('/payCard/app/unBind', { id })
