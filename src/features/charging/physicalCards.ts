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
/** Also succeeds if the account has the card already: a lost answer or another card's refusal may lead to a second try. */
async function bindCard(cardNo: string) {
  const isBound = async () =>
    !!(await fetchPhysicalCards(1)).data?.list?.some((card) => card.cardNo === cardNo)
  const answer = await recoverIfLost(request('/payCard/app/bind', { cardNo }), isBound)
  return answer.code !== 0 && (await isBound()) ? { ...answer, code: 0 } : answer
}
/** Binds the cards of a list until one fails. Cards show their number in groups, so a blank doesn't end it. */
export async function bindCards(numbers: string) {
  const cards = numbers
    .split(/[\n,，;；、]/)
    .map(withoutBlanks)
    .filter(Boolean)
  let answer
  for (const cardNo of cards) if ((answer = await bindCard(cardNo)).code !== 0) break
  return answer
}
export const unbindCard = ({ id }: PhysicalCard) => request('/payCard/app/unBind', { id })
