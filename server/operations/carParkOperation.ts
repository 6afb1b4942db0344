import { areas, carPark, exitFee, removeCar, settle } from '../carPark.ts'
import { laneEvents, report, stayOf } from '../laneEvents.ts'
import { laneVideoPath } from '../laneVideo.ts'
import { monthlyCards, request, shownCard, type Card } from '../monthlyCards.ts'
import { bill, parkCardOrders, parkingOrders, takeCash } from '../parkingOrders.ts'
import { ok, paged, refuse, type Ask, type Handler, type Handlers } from '../reply.ts'
import { plateRosters, saveEntry, shownEntry } from '../plateRosters.ts'
import { timeText } from '../time.ts'

const communityOf = ({ params, headers }: Ask) =>
  params.accessCommunityId || params.communityId || headers.get('communityId') || ''

/** Only for staff of the community who hold at least one of these permissions. */
const forStaff =
  (permissions: string[], handler: Handler): Handler =>
  (ask) =>
    ask.user.staffOf.includes(communityOf(ask)) &&
    permissions.some((permission) => ask.user.permList.includes(`park:${permission}`))
      ? handler(ask)
      : refuse('您没有该操作权限')

const monitorPermissions = ['parkRealTimeMonitoring']
const carPermissions = ['parkInParkRecord', 'parkRealTimeMonitoring']
const orderPermissions = ['parkCardOrder', 'parkParkingOrder']
const reportPermissions = ['parkFinanceReport', ...orderPermissions]

/** Like `paged`, with the number of pages that some lists need. */
function pages(rows: readonly unknown[], params: Ask['params']) {
  const reply = paged(rows, params)
  const totalPage = Math.ceil(rows.length / Number(params.pageSize ?? 10))
  return { ...reply, data: { ...(reply.data as object), totalPage } }
}

/** An empty filter accepts everything. */
const fits = (value: unknown, wanted = '') => wanted === '' || String(value) === wanted
const within = (time: string, from = '', to = '') => (!from || time >= from) && (!to || time <= to)

const findLane = (key: 'id' | 'devSn', value?: string) => carPark.lanes.find((lane) => lane[key] === value)
const findStay = (id?: string) => carPark.cars.find((car) => car.id === id)
/** The exit lane where the car with this parking record is waiting. */
const exitOf = (id?: string) =>
  laneEvents.events.find(
    ({ carResult }) => (carResult.parkInParkRecord as { id?: string } | undefined)?.id === id,
  )?.deviceId ?? '3002'

/** The similarity of two plates, from 0 to 1. */
const likeness = (one: string, other: string) =>
  [...one].filter((letter, at) => letter === other[at]).length / Math.max(one.length, other.length)

const orderList =
  (orders: () => object[]): Handler =>
  ({ params }) => {
    const { carNo = '', payType, payMode, endType, isInvoice, datetimerange = '' } = params
    const [from, to] = datetimerange.split(',')
    const invoiced = { 1: '1', 2: '0' }[isInvoice ?? '']
    const rows = (orders() as (typeof parkingOrders)['orders']).filter(
      (order) =>
        order.communityId === params.communityId &&
        order.carNo.includes(carNo.toUpperCase()) &&
        fits(order.payType, payType) &&
        fits(order.payMode, payMode) &&
        fits(order.status, endType) &&
        fits(order.isInvoice, invoiced) &&
        within(order.orderTime, from, to),
    )
    return pages(rows, params)
  }

const findCard = (id?: string) => monthlyCards.parkCard.cards.find((card) => card.id === id)

/** Records a fee that staff have taken for a card as an order of the card's owner. */
function orderFor(card: Card, type: number, { payFee = '', timeNum = '0', balance = '' }: Ask['params']) {
  if (!Number(payFee)) return
  const now = timeText(new Date())
  const { id: cardId, cardNo, cardType, carNo, endTime, communityId, userId, phone } = card
  const fields = { cardId, cardNo, cardType, carNo, endTime, communityId, phone, payFee, balance, type }
  const holder = { id: userId } as Ask['user']
  request('parkCard', holder, {
    ...fields,
    timeNum: Number(timeNum),
    status: 4,
    auditTime: now,
    orderTime: now,
    payTime: now,
  })
}

// Operation of a car park: lanes, gates, orders, rosters and cards.
export const carParkOperation: Handlers = {
  '/parkDevice/app/list': forStaff(monitorPermissions, ({ params }) =>
    paged(
      carPark.lanes.filter(({ communityId }) => communityId === params.communityId),
      params,
    ),
  ),

  '/parkDevice/app/getByInOutType': forStaff(carPermissions, ({ params }) =>
    ok(
      carPark.lanes.filter(
        ({ communityId, inOutType }) =>
          communityId === params.communityId && String(inOutType) === params.inOutType,
      ),
    ),
  ),

  '/parkDevice/app/getParkEventPageList': forStaff(monitorPermissions, ({ params }) =>
    paged(
      laneEvents.events.filter(({ deviceId }) => deviceId === params.deviceId),
      params,
    ),
  ),

  '/parkInfo/app/openOrCloseDoor': forStaff(monitorPermissions, ({ params }) => {
    const lane = findLane('devSn', params.devSn)
    if (!lane) return refuse('设备不存在')
    if (!params.remark) return refuse('请输入备注')
    return lane.status === 1 ? ok() : refuse('设备离线，操作失败')
  }),

  '/parkInfo/app/getVideoUrl': forStaff(monitorPermissions, ({ params }) =>
    findLane('devSn', params.devSn)?.status === 1 ? ok(laneVideoPath) : refuse('设备离线，无法查看视频'),
  ),

  '/parkInfo/app/cashPay': forStaff(monitorPermissions, ({ params }) => {
    const car = findStay(params.recordId)
    if (!car) return refuse('该车辆已出场')
    const fee = exitFee(car)
    if (!Number(fee.payFee)) return refuse('该车辆已缴费')
    const deviceId = exitOf(car.id)
    settle(car)
    removeCar(car)
    takeCash(car, fee.payFee)
    report(deviceId, 'paid', { ...car, stay: car, fee: { ...fee, payType: 3 } })
    return ok()
  }),

  '/parkInfo/app/freePass': forStaff(monitorPermissions, ({ params }) => {
    const car = findStay(params.recordId)
    if (!car) return refuse('该车辆已出场')
    if (!params.remark) return refuse('请输入备注')
    const deviceId = exitOf(car.id)
    removeCar(car)
    report(deviceId, 'left', { ...car, stay: car })
    return ok()
  }),

  '/parkInfo/app/exceptionPass': forStaff(monitorPermissions, ({ params }) => {
    const { outDeviceId = '', carNo = '', carNoType } = params
    if (!findLane('id', outDeviceId)) return refuse('设备不存在')
    report(outDeviceId, 'left', { carNo, carNoType: Number(carNoType) })
    return ok()
  }),

  '/parkInParkRecord/app/list': forStaff(carPermissions, ({ params }) => {
    const { carNo = '', carType, carNoType, inDeviceId, inTimeStart, inTimeEnd } = params
    const rows = carPark.cars.filter(
      (car) =>
        car.communityId === params.communityId &&
        car.carNo.includes(carNo.toUpperCase()) &&
        fits(car.carType, carType) &&
        fits(car.carNoType, carNoType) &&
        (!inDeviceId || car.inDeviceName === findLane('id', inDeviceId)?.name) &&
        within(car.inTime, inTimeStart, inTimeEnd),
    )
    return paged(
      rows.map((car) => stayOf(car)),
      params,
    )
  }),

  '/parkInParkRecord/app/delByIds': forStaff(['parkInParkRecord:remove'], ({ params }) => {
    const car = findStay(params.ids)
    if (!car) return refuse('记录不存在')
    removeCar(car)
    return ok()
  }),

  '/parkInParkRecord/app/getSimilarCars': forStaff(carPermissions, ({ params }) => {
    const { carNo = '', similarity = '' } = params
    const rows = carPark.cars
      .filter(({ communityId }) => communityId === params.communityId)
      .map((car) => ({ ...stayOf(car), similarity: likeness(car.carNo, carNo).toFixed(2) }))
      .filter((row) => Number(row.similarity) >= Number(similarity))
    return ok({ list: rows.sort((one, other) => Number(other.similarity) - Number(one.similarity)) })
  }),

  '/parkInParkRecord/app/check': forStaff(carPermissions, ({ params }) => {
    const car = findStay(params.id)
    if (!car) return refuse('记录不存在')
    if (carPark.cars.some((other) => other !== car && other.carNo === params.carNo))
      return refuse('该车牌已在场内')
    car.carNo = params.carNo!
    return ok()
  }),

  '/parkParkingOrder/app/list': forStaff(
    orderPermissions,
    orderList(() => parkingOrders.orders),
  ),
  '/parkCardOrder/app/listCommunity': forStaff(orderPermissions, orderList(parkCardOrders)),

  '/parkRoster/app/list': forStaff(['parkRoster'], ({ params }) => {
    const { carNo = '', carNoType, rosterType } = params
    const rows = plateRosters.entries.filter(
      (entry) =>
        entry.communityId === params.communityId &&
        entry.carNo.includes(carNo.toUpperCase()) &&
        fits(entry.carNoType, carNoType) &&
        fits(entry.rosterType, rosterType),
    )
    return pages(rows.map(shownEntry), params)
  }),

  '/parkRoster/app/add': forStaff(['parkRoster:add'], ({ params }) => {
    if (!params.carNo) return refuse('车牌号不能为空')
    if (!params.rosterType) return refuse('请选择名单类型')
    saveEntry(params)
    return ok()
  }),

  '/parkRoster/app/updateById': forStaff(['parkRoster:update'], ({ params }) => {
    if (!plateRosters.entries.some(({ id }) => id === params.id)) return refuse('名单不存在')
    if (!params.carNo) return refuse('车牌号不能为空')
    saveEntry(params)
    return ok()
  }),

  '/parkRoster/app/delByIds': forStaff(['parkRoster:remove'], ({ params }) => {
    const ids = params.ids?.split(',') ?? []
    plateRosters.entries = plateRosters.entries.filter(({ id }) => !ids.includes(id))
    return ok(undefined, '删除成功')
  }),

  '/parkInfo/app/getAllArea': forStaff(['parkCards'], () => ok(areas)),

  '/parkCard/app/listAdmin': forStaff(['parkCards'], ({ params }) => {
    const { id = '', carNo = '', cardType, status = '' } = params
    const rows = monthlyCards.parkCard.cards
      .filter(({ communityId }) => communityId === params.communityId)
      .map(shownCard)
      .filter(
        (card) =>
          card.id.includes(id) &&
          card.carNo.includes(carNo) &&
          fits(card.cardType, cardType) &&
          (status === '0' || fits(card.status, status)),
      )
    return paged(rows, params)
  }),

  '/parkCard/app/handle': forStaff(['parkCard:handle'], (ask) => {
    const { accessCommunityId: communityId = '', cardType, carNo = '', phone = '', ...fields } = ask.params
    const taken = monthlyCards.parkCard.cards.find((card) =>
      card.carNo.split(',').some((plate) => carNo.split(',').includes(plate)),
    )
    if (taken) return refuse(`${taken.carNo} 已办理月卡`)
    const { cardNo = '', lot = '', balance = '', startTime = '', endTime = '' } = fields
    if (Number(cardType) !== 3 && endTime <= startTime) return refuse('结束时间必须大于开始时间')
    const card: Card = {
      cardNo,
      lot,
      startTime,
      endTime,
      carNo,
      phone,
      communityId,
      id: String(monthlyCards.nextId++),
      userId: '',
      cardType: Number(cardType),
      person: '',
      balance: Number(balance).toFixed(2),
      companyId: '301',
      createTime: timeText(new Date()),
      areaIds: fields.areaIds,
      setMeal: fields.setMeal,
      tags: fields.tags,
    }
    monthlyCards.parkCard.cards.unshift(card)
    orderFor(card, 2, ask.params)
    return ok(undefined, '新增成功')
  }),

  '/parkCard/app/delayAdmin': forStaff(['parkCard:delay'], ({ params }) => {
    const card = findCard(params.parkId)
    if (!card) return refuse('月卡不存在')
    const { startTime = '', endTime = '', balance = '' } = params
    if (Number.isNaN(Number(balance))) return refuse('余额格式不正确')
    if (card.cardType === 3) card.balance = (Number(card.balance) + Number(balance)).toFixed(2)
    else if (endTime <= startTime) return refuse('结束时间必须大于开始时间')
    else if (endTime === card.endTime) return refuse('请选择时长')
    else Object.assign(card, { startTime, endTime })
    orderFor(card, 3, params)
    return ok()
  }),

  '/parkCard/app/refundAdmin': forStaff(['parkCard:refund'], ({ params }) => {
    if (!findCard(params.id)) return refuse('月卡不存在')
    monthlyCards.parkCard.cards = monthlyCards.parkCard.cards.filter(({ id }) => id !== params.id)
    return ok(undefined, '退卡成功')
  }),

  '/parkDataAnalysis/app/getParkBasicFacts': forStaff(reportPermissions, ({ params }) => {
    const today = timeText(new Date()).slice(0, 10)
    const isHere = ({ communityId }: { communityId: string }) => communityId === params.communityId
    const lanes = carPark.lanes.filter(isHere).map(({ id }) => id)
    return ok({
      curDayTotalPayFee: parkingOrders.orders
        .filter((order) => isHere(order) && order.payTime.startsWith(today) && order.status === 1)
        .reduce((sum, { payFee }) => sum + Number(payFee), 0)
        .toFixed(2),
      curDayTotalFolw: laneEvents.events.filter(
        ({ deviceId, eventTime }) => lanes.includes(deviceId) && eventTime.startsWith(today),
      ).length,
      totalLot: lanes.length ? 120 : 0,
      useLot: carPark.cars.filter(isHere).length,
    })
  }),

  '/parkCardOrder/app/getParkOrderStats': forStaff(reportPermissions, ({ params }) => {
    const data = bill(params.type, params.time)
    return data ? ok(data) : refuse('请选择日期')
  }),

  '/parkCardOrder/app/getYesterdayParkOrderStats': forStaff(reportPermissions, () =>
    ok({ parkingIncome: '386.00', cardIncome: '1050.00' }),
  ),
}
