// Cards that start a charge when the user holds them to a charger. They are bound to the account.
import { withoutBlanks } from '@/common/typedNumbers'
import { request, load, recoverIfLost } from '@/request'

export interface PhysicalCard {
  id: string
  cardNo: string
  bindTime?: string
}

export const fetchPhysicalCards = (currPage: number) =>
  load<{ list: PhysicalCard[] }>('/payCard/app/list', { descs: 'id', pageSize: 10, currPage })
/** If the answer gets lost, this looks for the card in the list: a second try would be refused as "already bound". */
const bindCard = (cardNo: string) =>
  recoverIfLost(request('/payCard/app/bind', { cardNo }), async () => {
    const { data } = await fetchPhysicalCards(1)
    return !!data?.list?.some((card) => card.cardNo === cardNo)
  })
/** Binds every card of a list. Cards show their number in groups, so a blank doesn't end it. */
export async function bindCards(numbers: string) {
  const cards = numbers
    .split(/[\n,，;；、]/)
    .map(withoutBlanks)
    .filter(Boolean)
  const answers = await Promise.all(cards.map(bindCard))
  return answers.find(({ code }) => code !== 0) ?? answers[0]
}
export const unbindCard = ({ id }: PhysicalCard) => request('/payCard/app/unBind', { id })
