import {
  cardPrices,
  carPark,
  addCar,
  exitFee,
  findCar,
  grant,
  removeCar,
  payFreeMin,
  settle,
} from '../carPark.ts'
import { report } from '../laneEvents.ts'
import { takeOrder } from '../orders.ts'
import { openIdOf } from '../people.ts'
import { ok, paged, refuse, type Ask, type Handlers } from '../reply.ts'
import { timeText } from '../time.ts'

const notInside = 22001
const noCar = 10000

const laneOf = ({ params }: Ask) => carPark.lanes.find(({ id }) => id === params.deviceId)

const distances = [0.35, 0.8, 1.5]

// Car parks, lanes, fees and coupons.
export const parking: Handlers = {
  '/appUser/app/getWxMiniOpenId': {
    open: ({ user, params }) => (params.jsCode ? ok(openIdOf(user)) : refuse('登录凭证无效')),
  },

  '/parkInfo/app/getRecentPark'({ params }) {
    if (!Number(params.lat) || !Number(params.longt)) return refuse('请先获取位置')
    const rows = carPark.parks.map((park, at) => ({ ...park, distance: distances[at] ?? at }))
    const currPage = Number(params.currPage)
    const { data } = paged(rows, params) as { data: object }
    return ok({ ...data, currPage, totalPage: Math.ceil(rows.length / Number(params.pageSize)) })
  },

  '/parkInfo/app/getAllParkInfo': () =>
    ok(carPark.parks.map((park, at) => ({ ...park, distance: distances[at] ?? at }))),

  '/parkInfo/app/getByParkId': ({ params }) => ok(carPark.parks.find(({ id }) => id === params.parkId)),

  '/parkInfo/app/getOne'({ params }) {
    const park = carPark.parks.find(({ communityId }) => communityId && communityId === params.communityId)
    return park ? ok(park) : refuse('车场不存在')
  },

  '/parkInfo/app/getFunctionConfigByCommunityId': ({ params }) =>
    ok({ isAutoUseCoupon: params.communityId === '201' ? 1 : 0, payFreeMin, ...cardPrices }),

  '/parkDevice/app/getById'({ params }) {
    const lane = carPark.lanes.find(({ id }) => id === params.id)
    return lane ? ok(lane) : refuse('设备不存在')
  },

  '/parkDevice/app/getNoCarNoEventByDeviceId': (ask) =>
    ok({ img: `/app/sample/car.png?${new URLSearchParams({ title: laneOf(ask)?.name ?? '' })}` }),

  // A lane's camera identifies the car. At a lane for cars without plates, the user's id does.
  '/parkInfo/app/getCarOutParkInfoByDeviceId'(ask) {
    const lane = laneOf(ask)
    if (!lane) return refuse('设备不存在')
    const car = findCar(lane.admitsNoPlate ? openIdOf(ask.user) : lane.carNo, lane.communityId)
    return ok(car ? exitFee(car) : { businessCode: notInside, businessMsg: '无在场记录' })
  },

  '/parkInfo/app/getCarOutParkInfoByCarNo'({ params }) {
    const car = findCar(params.carNo, params.communityId)
    if (car) return ok(exitFee(car, params.couponIds))
    if (params.deviceId) return ok({ businessCode: notInside, businessMsg: '无在场记录' })
    return refuse(params.carNo ? '该车辆不在场内' : '请输入车牌号', noCar)
  },

  // With `payType` this creates an order. Without it, it ends a stay that is free of charge.
  '/parkInfo/app/payByCarNo'({ params }) {
    const car = findCar(params.carNo, params.communityId)
    if (!car) return refuse('该车辆不在场内', noCar)
    const fee = exitFee(car, params.couponIds)
    if (!params.payType && Number(fee.payFee))
      return ok({ businessCode: 22002, businessMsg: '停车费用已变化，请刷新' })
    if (params.payType && !Number(fee.payFee)) return refuse('停车费用已变化，请刷新')
    const onPaid = () => {
      settle(car, params.couponIds)
      const lane = carPark.lanes.find(({ carNo }) => carNo === car.carNo)
      if (lane) report(lane.id, 'paid', { ...car, stay: car, fee: { ...fee, payType: 1 } })
    }
    if (params.payType) return ok({ payParam: takeOrder(params.payPlat, onPaid) })
    onPaid()
    return ok({ businessCode: 2000, businessMsg: '缴费成功' })
  },

  '/parkInfo/app/carInPark'(ask) {
    const { params, user } = ask
    const lane = laneOf(ask)
    if (!lane) return refuse('设备不存在')
    if (!params.carNo) return refuse('车牌号不能为空')
    if (findCar(params.carNo)) return ok({ businessCode: 12002, businessMsg: '车辆已在场内' })
    const isNoPlate = params.carNo === openIdOf(user)
    if (isNoPlate && !lane.admitsNoPlate)
      return ok({ businessCode: 12001, businessMsg: '该通道不支持无牌车' })
    const car = addCar({
      carNo: isNoPlate ? `无牌${user.phone.slice(-4)}` : params.carNo,
      openId: isNoPlate ? params.carNo : undefined,
      communityId: lane.communityId,
      carType: isNoPlate ? 5 : 1,
      carNoType: Number(params.carNoType),
      inTime: params.inTime || timeText(new Date()),
      inDeviceName: lane.name,
      areaName: lane.inAreaName,
      remark: params.remark,
    })
    report(lane.id, 'entered', { ...car, stay: car })
    return ok({ businessCode: 11000, businessMsg: '入场成功', parkInParkRecord: car })
  },

  '/parkInfo/app/carOutPark'(ask) {
    const lane = laneOf(ask)
    if (!lane) return refuse('设备不存在')
    const car = findCar(ask.params.carNo, lane.communityId)
    if (!car) return ok({ businessCode: notInside, businessMsg: '无在场记录' })
    if (Number(exitFee(car).payFee)) return ok({ businessCode: 22002, businessMsg: '请先缴纳停车费用' })
    removeCar(car)
    report(lane.id, 'left', { ...car, stay: car })
    return ok({ businessCode: 21000, businessMsg: '出场成功', parkInParkRecord: car })
  },

  '/prefCouponTemplate/app/list': ({ params }) =>
    paged(
      carPark.templates.filter(({ communityId }) => communityId === params.communityId),
      params,
    ),

  '/prefCouponTemplate/h5/sendCoupon'({ params }) {
    const template = carPark.templates.find(({ id }) => id === params.templateId)
    const refusal = template ? grant(template, params.carNo ?? '', Number(params.num)) : '优惠券模板不存在'
    return refusal ? refuse(refusal) : ok()
  },

  '/prefCouponTemplate/app/generateQrCode'({ params }) {
    const template = carPark.templates.find(({ id }) => id === params.id)
    if (!template) return refuse('优惠券模板不存在')
    const key = `${template.id}-${Date.now()}`
    return ok({ qrCode: `https://hestrel.example/coupon?key=${key}`, qrcodeInvaildTimeSec: 60 })
  },

  '/prefCoupon/app/list'({ params }) {
    const { communityId, owner = '', isUse, isInvaild } = params
    const fits = (state: number, asked?: string) => asked === undefined || String(!!state) === asked
    return paged(
      carPark.coupons.filter(
        (coupon) =>
          coupon.communityId === communityId &&
          coupon.owner.includes(owner.toUpperCase()) &&
          fits(coupon.isUse, isUse) &&
          fits(coupon.isInvaild, isInvaild),
      ),
      params,
    )
  },
}
