// What the operators of a charging site keep: its station, its prices and the people who charge free.
import { keep } from './state.ts'

const period = (from: string, to: string, index: number) => ({
  startTime: `2026-01-05 ${from}`,
  endTime: `2026-01-05 ${to}`,
  index,
})

const carTariff = {
  id: '7101',
  communityId: '201',
  name: '汽车分时电价',
  sharpElecFee: '1.2500',
  sharpServeFee: '0.8',
  peakElecFee: '1.0200',
  peakServeFee: '0.8',
  shoulderElecFee: '0.6800',
  shoulderServeFee: '0.6',
  offPeakElecFee: '0.3300',
  offPeakServeFee: '0.3',
  data: JSON.stringify([
    period('00:00', '08:00', 3),
    period('08:00', '10:00', 2),
    period('10:00', '12:00', 1),
    period('12:00', '14:00', 2),
    period('14:00', '17:00', 0),
    period('17:00', '24:00', 2),
  ]),
}
const ebikeTariff = {
  id: '7201',
  communityId: '201',
  name: '单车计时收费',
  type: 0,
  minimumFee: '0.50',
  elecFee: '0.80',
}
const person = { communityId: '201', deptName: '枫林充电站', genderName: '男' }

export const office = keep(() => ({
  stations: [
    {
      id: '7001',
      communityId: '201',
      name: '枫林小区充电站',
      phone: '0755-00000011',
      remark: '地下一层B区',
      parkCalcInfo: '充电两小时内免停车费',
      sceneImgs: '/app/sample/banner.png?title=充电区入口,null,/app/sample/banner.png?title=慢充车位',
      tradeTimeDto: [
        {
          weekDay: [0, 1, 2, 3, 4],
          timeSlots: [{ startTime: '2026-01-05 06:00:00', endTime: '2026-01-05 23:59:59' }],
        },
        {
          weekDay: [5, 6],
          timeSlots: [{ startTime: '2026-01-05 00:00:00', endTime: '2026-01-05 23:59:59' }],
        },
      ],
    },
    {
      id: '7002',
      communityId: '202',
      name: '河畔科技园充电站',
      phone: '020-00000012',
      remark: '',
      parkCalcInfo: '以实际车场收费为准',
      sceneImgs: '',
      tradeTimeDto: [],
    },
  ],
  carTariffs: [carTariff, { ...carTariff, id: '7102', communityId: '202', name: '园区汽车电价' }],
  // The second site has none.
  ebikeTariffs: [ebikeTariff],
  freePersons: [
    { ...person, id: '7301', name: '赵师傅', phone: '13900000301', freeChgType: 1 },
    { ...person, id: '7302', name: '周敏', phone: '13900000302', freeChgType: 1, genderName: '女' },
    { ...person, id: '7303', name: '孙工', phone: '13900000303', freeChgType: 2 },
  ],
  nextId: 7401,
}))
