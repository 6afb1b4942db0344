import { forOperators, isSiteOperator } from '../chargingOperators.ts'
import { freeCharging } from '../freeCharging.ts'
import { findStation, updateRunningOrders, ordersBy, sites, twoWheeler } from '../chargingSites.ts'
import { ok, paged, refuse, type Ask, type Handlers } from '../reply.ts'
import { state } from '../state.ts'
import { keepFile } from '../uploads.ts'

const ofSite =
  ({ params }: Ask) =>
  (row: { communityId: string }) =>
    row.communityId === params.communityId

/** Updates the site's record with those of the given fields that the request contains. */
const change = <Row extends { communityId: string }>(
  ask: Ask,
  rows: Row[],
  fields: (keyof Row & string)[],
) => {
  const row = rows.find(ofSite(ask))
  if (!row) return refuse('记录不存在')
  const sent = fields.filter((field) => field in ask.params)
  Object.assign(row, Object.fromEntries(sent.map((field) => [field, ask.params[field]])))
  return ok(undefined, '修改成功')
}

// The management of a charging site by its operators.
export const chargingSiteManagement: Handlers = {
  '/sqCommunity/app/getChgDeptCommunityList': ({ user }) =>
    ok(state.communities.filter(({ id }) => isSiteOperator(user, id))),

  '/chgInfo/app/getOne': forOperators((ask) => ok(findStation(ask.params.communityId))),
  '/chgInfo/app/updateById': forOperators(async (ask) => {
    const station = findStation(ask.params.communityId)
    if (!station) return refuse('站点不存在')
    const { tradeTime, removeImageUrls = '' } = ask.params
    const picture = ask.files['sceneImg[0]']
    const gone = removeImageUrls.split(',')
    const pictures = station.sceneImgs.split(',').filter((address) => address && !gone.includes(address))
    if (picture) {
      if (pictures.length >= 6) return refuse('最多上传6张图片')
      pictures.push(await keepFile(picture))
    }
    station.sceneImgs = pictures.join()
    if (tradeTime) station.tradeTimeDto = JSON.parse(tradeTime) as typeof station.tradeTimeDto
    return change(ask, sites.stations, ['name', 'phone', 'remark', 'parkCalcInfo'])
  }),

  '/chgFeePatternCar/app/getOne': forOperators((ask) => ok(sites.carTariffs.find(ofSite(ask)))),
  '/chgFeePatternCar/app/updateById': forOperators((ask) => {
    const fees = Object.keys(sites.carTariffs[0]!).filter((name) => name.endsWith('Fee'))
    if (fees.some((name) => Number.isNaN(Number(ask.params[name])))) return refuse('费用格式不正确')
    return change(ask, sites.carTariffs, ['name', 'data', ...(fees as 'sharpElecFee'[])])
  }),
  '/chgFeePatternEbike/app/getOne': forOperators((ask) => {
    const hasEbikes = sites.chargers.some((row) => ofSite(ask)(row) && row.category === twoWheeler)
    return ok(hasEbikes ? sites.bikeTariffs.find(ofSite(ask)) : {})
  }),
  '/chgFeePatternEbike/app/updateById': forOperators((ask) =>
    change(ask, sites.bikeTariffs, ['name', 'type', 'minimumFee', 'elecFee']),
  ),

  '/chgChargeOrder/app/listCommunity': forOperators((ask) => {
    updateRunningOrders()
    return paged(ordersBy(ask.params).filter(ofSite(ask)), ask.params)
  }),

  '/wyEmpProperty/app/getCurUserDeptlist': forOperators((ask) =>
    paged(
      freeCharging.freePersons.filter(
        (row) => ofSite(ask)(row) && String(row.freeChgType) === ask.params.freeChgType,
      ),
      ask.params,
    ),
  ),
  '/wyEmpProperty/app/addCurUserDept': forOperators(({ params }) => {
    const { communityId = '', name = '', phone = '' } = params
    if (!/^1\d{10}$/.test(phone)) return refuse('手机号格式不正确')
    freeCharging.freePersons.push({
      id: String(freeCharging.nextId++),
      communityId,
      name,
      phone,
      genderName: params.gender === '1' ? '女' : '男',
      freeChgType: Number(params.freeChgType),
      deptName: findStation(communityId)?.name ?? '',
    })
    return ok(undefined, '添加成功')
  }),
  '/wyEmpProperty/app/delByIds': forOperators((ask) => {
    const at = freeCharging.freePersons.findIndex((row) => ofSite(ask)(row) && row.id === ask.params.ids)
    if (at < 0) return refuse('人员不存在')
    freeCharging.freePersons.splice(at, 1)
    return ok()
  }),

  '/chgDataAnalysis/app/financeReport': forOperators(() =>
    ok({ data: { orderCount: 126, elecFee: 1820.4, serveFee: 960.25, useKwh: 2410.8 } }),
  ),
  '/chgDataAnalysis/app/getIncomeSpiltByDay': forOperators(({ params: { startTime, endTime } }) => {
    const day = 86_400_000
    const last = endTime ? Date.parse(`${endTime.slice(0, 10)}T00:00Z`) : Date.now()
    const first = startTime ? Date.parse(`${startTime.slice(0, 10)}T00:00Z`) : last - 6 * day
    const count = Math.round((last - first) / day) + 1
    const days = Array.from({ length: count }, (_, at) =>
      new Date(last - at * day).toISOString().slice(0, 10),
    )
    const energy = days.map((date) => 60 + Number(date.slice(-2)) * 2)
    const sum = energy.reduce((all, kwh) => all + kwh, 0)
    const column = (fee: number) => [...energy, sum].map((kwh) => (kwh * fee).toFixed(2))
    return ok({
      data: {
        time: [...days.map((date) => `${date} 00:00:00`), '合计'],
        elecFee: column(0.75),
        serveFee: column(0.4),
        payFee: column(1.15),
        useKwh: column(1),
      },
    })
  }),
}
