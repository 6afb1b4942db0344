import { hasInvoice } from '../invoices.ts'
import {
  complete,
  monthlyCards,
  request,
  reviewIfDue,
  shownCard,
  type Card,
  type CardKind,
  type CardRecord,
} from '../monthlyCards.ts'
import { takeOrder } from '../orders.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handlers } from '../reply.ts'
import { state } from '../state.ts'

/** Both kinds of cards have the same operations. Users see their own cards, staff also those of their community. */
function cardsFor(kind: CardKind): Handlers {
  const kept = () => monthlyCards[kind]
  const own = (user: Person) => (row: Card | CardRecord) => row.userId === user.id
  const findCard = (user: Person, id?: string) =>
    kept()
      .cards.filter(own(user))
      .find((card) => card.id === id)
  const findRecord = (user: Person, id?: string) => {
    const record = kept()
      .records.filter(own(user))
      .find((one) => one.id === id)
    return record && reviewIfDue(record)
  }
  const orderOf = ({ id, payFee, payTime, orderTime, carNo }: CardRecord) => ({
    id,
    orderNo: `${kind === 'parkCard' ? 'YK' : 'CD'}${id}`,
    status: payTime ? 1 : 3,
    payType: payTime ? 1 : '',
    payFee,
    payTime,
    orderTime,
    carNo,
  })

  return {
    [`/${kind}/app/list`]({ user, params }) {
      const { communityId, id, carNo = '' } = params
      const rows = kept().cards.filter(
        (card) =>
          own(user)(card) &&
          card.communityId === communityId &&
          (!id || card.id === id) &&
          card.carNo.includes(carNo),
      )
      return paged(rows.map(shownCard), params)
    },

    [`/${kind}/app/getById`]({ user, params }) {
      const card = kept().cards.find(
        (one) => one.id === params.id && (own(user)(one) || user.staffOf.includes(one.communityId)),
      )
      // Like the real server, returns the price package only in lists.
      return card ? ok({ ...shownCard(card), setMeal: null }) : refuse('月卡不存在')
    },

    // The latest request for this card.
    [`/${kind}/app/get`]: ({ user, params }) =>
      ok(
        kept()
          .records.filter((record) => own(user)(record) && record.cardId === params.id)
          .map(reviewIfDue)[0],
      ),

    [`/${kind}/app/getCardByCarNo`]({ user, params }) {
      const { carNo = '', communityId } = params
      const card = kept().cards.find(
        (one) => own(user)(one) && one.communityId === communityId && one.carNo.split(',').includes(carNo),
      )
      return ok(card && shownCard(card))
    },

    [`/${kind}/app/apply`]({ user, params }) {
      const { person = '', phone = '', remark = '', communityId = '', carNo = '', balance = '' } = params
      if (!state.communities.some(({ id }) => id === communityId)) return refuse('小区不存在')
      const taken = kept().cards.find((card) =>
        card.carNo.split(',').some((one) => carNo.split(',').includes(one)),
      )
      if (taken) return refuse(`${taken.carNo} 已办理月卡`)
      const fields = { person, phone, remark, communityId, carNo, balance }
      return ok(
        request(kind, user, {
          ...fields,
          timeNum: Number(params.timeNum),
          cardType: Number(params.cardType),
        }),
        '',
      )
    },

    [`/${kind}/app/delay`]({ user, params }) {
      const card = findCard(user, params.cardId)
      if (!card) return refuse('月卡不存在')
      const { id: cardId, cardNo, cardType, carNo, lot, person, phone, communityId, endTime } = card
      const { remark = '', balance = '', startTime = '' } = params
      const fields = { remark, balance, startTime, timeNum: Number(params.timeNum), type: 3 }
      return ok(
        request(kind, user, {
          cardId,
          cardNo,
          cardType,
          carNo,
          lot,
          person,
          phone,
          communityId,
          endTime,
          ...fields,
        }),
        '',
      )
    },

    [`/${kind}/app/payByCardRecordId`]({ user, params }) {
      const record = findRecord(user, params.cardRecordId)
      if (record?.status !== 2) return refuse('该申请无需支付')
      return ok({ payParam: takeOrder(params.payPlat, () => complete(kind, record)) })
    },

    [`/${kind}Record/app/getById`]({ user, params }) {
      const record = findRecord(user, params.id)
      return record ? ok(record) : refuse('申请不存在')
    },

    [`/${kind}Record/app/list`]: ({ user, params }) =>
      paged(
        kept()
          .records.filter((record) => own(user)(record) && record.communityId === params.communityId)
          .map(reviewIfDue),
        params,
      ),

    [`/${kind}Order/app/getByRecordId`]({ user, params }) {
      const record = findRecord(user, params.cardRecordId)
      return ok(record && record.status !== 1 ? orderOf(record) : undefined)
    },

    [`/${kind}Order/app/list`]: ({ user, params }) =>
      paged(
        kept()
          .records.filter(
            (record) =>
              own(user)(record) &&
              record.communityId === params.communityId &&
              record.orderTime &&
              (params.isInvoice !== '0' || (record.payTime && !hasInvoice('2', record.id))),
          )
          .map(orderOf),
        params,
      ),
  }
}

// Monthly cards for parking and for charging.
export const monthlyCardHandlers: Handlers = { ...cardsFor('parkCard'), ...cardsFor('chgCard') }
