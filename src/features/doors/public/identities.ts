// The identities with which people pass a public door: resident, staff, courier, food rider or visitor.
import { $getKeyNodeAndParentNode, type CodeNode } from '@/common/codeTables'
import { $t } from '@/locale'
import { uniEnvConfigParams } from '@/settings'
import { askForAnyone, residentAndStaffTypes, scannedDoor } from './publicDoor'

export interface Identity extends CodeNode {
  code: string
  img?: string
  /** Folder with the pictures of `children`. */
  folder?: string
  /** The picture is outside `folder`, as several groups share it. */
  isCommon?: boolean
  children?: Identity[]
}

export const visitor = '0401'

export const identityTypeList = (): readonly Identity[] => [
  { code: '0101', name: $t('emp_type_household', '住户') },
  { code: '0102', name: '员工' },
  {
    code: '02',
    name: $t('delivery', '快递'),
    fullName: '快递员',
    img: 'kdy.png',
    folder: 'express',
    children: [
      { code: '0201', name: '顺丰速运', img: 'sf.png' },
      { code: '0202', name: '京东物流', img: 'jd.png', isCommon: true },
      { code: '0203', name: '邮政速递', img: 'ems.png' },
      { code: '0204', name: '圆通速递', img: 'yuantong.png' },
      { code: '0205', name: '中通快递', img: 'zhongtong.png' },
      { code: '0206', name: '申通快递', img: 'shentong.png' },
      { code: '0207', name: '韵达快递', img: 'yunda.png' },
      { code: '0208', name: '极兔速递', img: 'jitu.png' },
      { code: '0209', name: '百世快递', img: 'baishi.png' },
      { code: '0210', name: '天天快递', img: 'tiantian.png' },
      { code: '0211', name: '德邦物流', img: 'debang.png' },
      { code: '0212', name: '跨越速运', img: 'kuayue.png' },
      { code: '0299', name: $t('use_status_4', '其他'), img: 'other.png', isCommon: true },
    ],
  },
  {
    code: '03',
    name: '外卖',
    fullName: '外卖员',
    img: 'wmy.png',
    folder: 'takeout',
    children: [
      { code: '0301', name: '美团外卖', img: 'meituan.png' },
      { code: '0302', name: '淘宝闪购', img: 'ele.png' },
      { code: '0303', name: '京东秒送', img: 'jd.png', isCommon: true },
      { code: '0304', name: '抖音外卖', img: 'douyin.png' },
      { code: '0305', name: 'KFC宅急送', img: 'kfc.png' },
      { code: '0306', name: '麦当劳宅急送', img: 'maidanglao.png' },
      { code: '0307', name: '海底捞外卖', img: 'haidilao.png' },
      { code: '0308', name: '朴朴超市', img: 'pupu.png' },
      { code: '0309', name: '叮咚买菜', img: 'dingdong.png' },
      { code: '0310', name: '小象超市', img: 'xiaoxiang.png' },
      { code: '0399', name: $t('use_status_4', '其他'), img: 'other.png', isCommon: true },
    ],
  },
  {
    code: visitor,
    name: $t('vis.visitor', '临访'),
    fullName: $t('vis.visitor', '临访人员'),
    img: 'visiting-personnel.png',
  },
]

/** The identities that the scanned door admits. `allowed` lists delivery companies; if empty, all may pass. */
export function filterIdentityListStrict(list: readonly Identity[], allowed?: readonly string[] | null) {
  const admitsVisitors = scannedDoor().isSupportVis !== 0
  const admitted = list.filter(({ code }) => code !== visitor || admitsVisitors)
  if (!allowed?.length) return admitted
  return admitted
    .map((entry) => ({
      ...entry,
      children: entry.children?.filter(({ code }) => allowed.includes(code)),
    }))
    .filter(({ children }) => children?.length !== 0)
}

/** The identities that the scanned door admits besides residents and staff. */
export const admittedStrangerIdentities = () =>
  filterIdentityListStrict(
    identityTypeList().filter(({ code }) => !residentAndStaffTypes.includes(code)),
    scannedDoor().supportIdentityCode,
  )

export const isAdmittedStranger = (userType: string) =>
  !!$getKeyNodeAndParentNode(userType, admittedStrangerIdentities()).name

/** Asks whether the delivery company knows the user's phone number. If so, `ret` is 1 or absent. */
export const deliveryRiderIdentity = (userType: string) =>
  askForAnyone<{ ret?: number } | undefined>('/visEmpVisitor/app/deliveryRiderIdentity', {
    userType,
    communityId: scannedDoor().communityId,
    aliMiniAppId: uniEnvConfigParams.aliMiniAppId,
  })

/** The identity's full name, with the company for couriers and riders. Undefined for an unknown code. */
export function identityName(userType: string) {
  const { name, fullName, parentNode } = $getKeyNodeAndParentNode(userType, identityTypeList())
  return parentNode ? `${parentNode.fullName}(${name})` : (fullName ?? name)
}

export const pictureOf = ({ img, isCommon }: Identity, folder?: string) =>
  `./public-page/static/img/${folder && !isCommon ? `${folder}/` : ''}${img}`
