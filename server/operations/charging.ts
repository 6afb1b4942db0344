import { isSiteOperator } from '../chargingOperators.ts'
import {
  alternating,
  bikeTariffOf,
  car,
  carTariffOf,
  chargerRow,
  findCharger,
  findStation,
  updateRunningOrders,
  ordersBy,
  portsOf,
  runningOrder,
  sites,
  startOrder,
  stopOrder,
  twoWheeler,
  type Charger,
  type Station,
} from '../chargingSites.ts'
import { takeOrder } from '../orders.ts'
import type { Person } from '../people.ts'
import { ok, paged, refuse, type Handler, type Handlers } from '../reply.ts'
import { createStore } from '../state.ts'
import {
  entriesOf,
  fen,
  freezeForRefund,
  refundsOf,
  spendableFen,
  topUp,
  topUpsOf,
  walletRecord,
} from '../wallets.ts'

const [tooLittleMoney, needsPlace, bayTaken] = [110001, 10000, 13001]
/** The balance in yuan that a user needs to charge a car. */
const balanceLimit = '5.00'

const radians = (degrees: number) => (degrees * Math.PI) / 180
/** In km, or `undefined` if the user's position is unknown. */
function distance({ lat, longt }: Station, from: Record<string, string>) {
  if (!Number(from.lat)) return
  const north = radians(Number(lat) - Number(from.lat))
  const east = radians(Number(longt) - Number(from.lng)) * Math.cos(radians(Number(lat)))
  return Math.round(Math.hypot(north, east) * 6371 * 1000) / 1000
}

const kindOf = ({ category, carChgType }: Charger) =>
  category === twoWheeler ? 'ebike' : carChgType === alternating ? 'ac' : 'dc'

function stationRow(station: Station, from: Record<string, string>) {
  const counts = { ebike: [0, 0], ac: [0, 0], dc: [0, 0] }
  for (const charger of sites.chargers.filter(({ communityId }) => communityId === station.communityId)) {
    const count = counts[kindOf(charger)] as [number, number]
    const ports = portsOf(charger)
    count[0] += ports.filter(({ status }) => status === 0).length
    count[1] += ports.length
  }
  const hasCars = counts.ac[1]! + counts.dc[1]! > 0
  return {
    ...station,
    distance: distance(station, from),
    openType: !hasCars ? 1 : counts.ebike[1] ? 0 : 2,
    ...Object.fromEntries(
      Object.entries(counts).flatMap(([kind, [idle, total]]) => [
        [`${kind}IdleNumber`, idle],
        [`${kind}Total`, total],
      ]),
    ),
    chgFeePatternCar: hasCars ? carTariffOf(station.communityId) : undefined,
  }
}

const priceNow = ({ communityId }: Station) =>
  Number(carTariffOf(communityId).chgCarTimePeriods.find(({ isCur }) => isCur)?.fee ?? 0)

const ownOrder = (user: Person, id?: string) =>
  sites.orders.find((order) => order.id === id && (order.userId === user.id || isStaff(user, order)))
const isStaff = (user: Person, { communityId }: { communityId: string }) =>
  user.staffOf.includes(communityId) || isSiteOperator(user, communityId)

const store = createStore(() => ({
  /** Bays where a user has lowered the lock but hasn't started charging yet. */
  takenBays: [] as string[],
  coupons: Array.from({ length: 33 }, (_, at) => ({
    id: String(5800 + at),
    userId: '1001',
    disType: (at % 4) + 1,
    disAmont: '5.00',
    disRate: 0.8,
    disTimeSec: 5400,
    templateId: String(5790 + (at % 4)),
    invaildTime: at % 5 ? '2027-12-31 23:59:59' : '',
    useType: (at % 2) + 1,
    disFeeType: at % 3,
    isInvaild: at >= 25 && at < 29 ? 1 : 0,
    isUse: at >= 29 ? 1 : 0,
  })),
}))

const start: Handler = ({ user, params }) => {
  updateRunningOrders()
  const charger = sites.chargers.find(({ id }) => id === params.deviceId)
  const port = charger && portsOf(charger).find((one) => one.port === Number(params.port))
  if (!port) return refuse('充电口不存在')
  if (charger.connectionStatus !== 1) return refuse('设备离线，无法充电')
  if (port.status !== 0) return refuse(port.status === 1 ? '该充电口正在充电' : '该充电口暂不可用')
  const paysAsStaff = params.payPlat === '3'
  if (paysAsStaff && !isStaff(user, charger)) return refuse('没有权限')
  const needed = charger.category === car ? fen(balanceLimit) : 50
  if (!paysAsStaff && spendableFen(user) < needed) return refuse('余额不足', tooLittleMoney)
  const order = startOrder(user, charger, {
    port: port.port,
    seconds: params.mode === '1' ? Number(params.chargeTimeSec) : undefined,
    carNo: params.carNo,
    payType: Number(params.payType),
  })
  store.takenBays = store.takenBays.filter((id) => id !== charger.lockId)
  return ok({ order, isShowAd: 0 })
}

// Charging stations, chargers, orders and the wallet that pays for them.
export const charging: Handlers = {
  '/chgInfo/app/getChargeInfoByDevice'({ user, params }) {
    updateRunningOrders()
    const charger = findCharger(params.devSn)
    if (!charger) return refuse('充电设备不存在')
    const isCar = charger.category === car
    return ok({
      device: chargerRow(charger),
      chgFeePatternEbike: isCar ? undefined : bikeTariffOf(charger.communityId),
      chgFeePatternCar: isCar ? carTariffOf(charger.communityId) : undefined,
      payWallet: walletRecord(user),
      balanceLimit,
    })
  },
  '/chgInfo/app/startCharge': start,
  '/chgInfo/app/stopCharge'({ user, params }) {
    updateRunningOrders()
    const charger = sites.chargers.find(({ id }) => id === params.deviceId)
    const order = charger && runningOrder(charger.devSn, Number(params.port))
    if (!order || !ownOrder(user, order.id)) return refuse('该订单已结束充电')
    stopOrder(order)
    return ok()
  },

  '/chgChargeOrder/app/getOrderChargingInfo'({ user, params }) {
    updateRunningOrders()
    const order = ownOrder(user, params.id)
    return order ? ok({ order }) : refuse('订单不存在')
  },
  '/chgChargeOrder/app/list'({ user, params }) {
    updateRunningOrders()
    const list = ordersBy(params).filter(({ userId }) => userId === user.id)
    return ok({ list, totalCount: list.length })
  },

  '/parkDevice/app/getLockByChgDevId'({ params }) {
    const charger = sites.chargers.find(({ id }) => id === params.deviceId)
    return ok(charger?.lockId ? { id: charger.lockId, name: `${charger.name}地锁` } : {})
  },
  '/parkLot/app/openLotLock'({ params }) {
    if (!sites.chargers.some(({ lockId }) => lockId && lockId === params.id)) return refuse('车位锁不存在')
    if (store.takenBays.includes(params.id!)) return refuse('有正在占位的订单', bayTaken)
    store.takenBays.push(params.id!)
    return ok(undefined, '降锁成功')
  },

  '/chgInfo/app/getAllChgInfo'({ params }) {
    const withCars = new Set(
      sites.chargers.filter(({ category }) => category === car).map(({ communityId }) => communityId),
    )
    return ok(
      sites.stations.map((station) => {
        const { id, name, lat, longt, communityId } = station
        const openType = withCars.has(communityId) ? 2 : 1
        return { id, name, lat, longt, openType, distance: distance(station, params) }
      }),
    )
  },
  '/chgInfo/app/getByChgInfoId'({ params }) {
    updateRunningOrders()
    const station = params.id
      ? sites.stations.find(({ id }) => id === params.id)
      : findStation(params.communityId)
    return station ? ok(stationRow(station, params)) : refuse('站点不存在')
  },
  '/chgInfo/app/getRecentCharge'({ params }) {
    updateRunningOrders()
    const { name = '', cityCode = '', type = '', ascs, currPage = '1', pageSize = '10' } = params
    if (!Number(params.lat) || !Number(params.lng)) return refuse('请先获取位置', needsPlace)
    const found = sites.stations.filter(
      (station) =>
        station.name.includes(name) &&
        (!Number(cityCode) || station.cityCode.startsWith(cityCode)) &&
        (type === '' || station.type === Number(type)),
    )
    if (ascs === 'distance') found.sort((one, other) => distance(one, params)! - distance(other, params)!)
    if (ascs === 'curCarFee') found.sort((one, other) => priceNow(one) - priceNow(other))
    const from = (Number(currPage) - 1) * Number(pageSize)
    return ok({
      list: found.slice(from, from + Number(pageSize)).map((station) => stationRow(station, params)),
      currPage: Number(currPage),
      totalPage: Math.ceil(found.length / Number(pageSize)),
    })
  },
  '/chgDevice/app/list'({ params }) {
    updateRunningOrders()
    const { communityId, category, carChgType } = params
    const rows = sites.chargers.filter(
      (charger) =>
        charger.communityId === communityId &&
        (!category || charger.category === Number(category)) &&
        (!carChgType || charger.carChgType === Number(carChgType)),
    )
    return paged(rows.map(chargerRow), { pageSize: '50', ...params })
  },

  '/payWallet/app/getOne'({ user }) {
    updateRunningOrders()
    return ok(walletRecord(user))
  },
  '/payWalletDetail/app/list': ({ user, params }) => paged(entriesOf(user), params),
  '/payWallet/app/recharge'({ user, params }) {
    const amount = fen(params.amount)
    if (!(amount > 0 && amount <= 100_000)) return refuse('充值金额有误')
    return ok({ payParam: takeOrder(params.payPlat, topUp(user, amount)) })
  },
  '/payRechargeOrder/app/list': ({ user, params }) => paged(topUpsOf(user), params),
  '/payRefundRecord/app/getRefundingRecord': ({ user }) => ok(refundsOf(user)),
  '/payWallet/web/rechargeRefund'({ user }) {
    updateRunningOrders()
    if (refundsOf(user).length) return refuse('已有退款申请，请耐心等待')
    if (sites.orders.some(({ userId, chargeStatus }) => userId === user.id && chargeStatus === 2))
      return refuse('正在充电，无法退款')
    if (!fen(walletRecord(user).usable)) return refuse('没有可退的余额')
    freezeForRefund(user)
    return ok()
  },

  '/prefCoupon/app/listUser'({ user, params }) {
    const fits = (state: number, asked?: string) => asked === undefined || String(!!state) === asked
    return paged(
      store.coupons.filter(
        ({ userId, isUse, isInvaild }) =>
          userId === user.id && fits(isUse, params.isUse) && fits(isInvaild, params.isInvaild),
      ),
      params,
    )
  },
}
