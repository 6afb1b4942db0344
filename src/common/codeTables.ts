// Texts for the server's codes. Each call returns a new table.
import { $t } from '@/locale'
import { $getRoomTypeOptions, $replaceText, officeParkIndustryType } from './edition'

/** Texts by code. A number and the same number as text find the same entry. */
export type CodeTable = Record<string | number, string>

/** Turns a table into rows for a picker: numbers in ascending order, then the other keys in the table's order. */
export const $objToArrayObj = (table: CodeTable) =>
  Object.entries(table).map(([key, value]) => ({ key, value }))

/** An entry of a table with groups. The first two characters of its code are the group's code. */
export interface CodeNode {
  code?: string
  name: string
  fullName?: string
  children?: CodeNode[]
}

const withChildren = (nodes: readonly CodeNode[]): CodeNode[] =>
  nodes.flatMap((node) => [node, ...withChildren(node.children ?? [])])

/** Finds the entry with this code, at any depth, and its group. If there is none, returns only `parentNode: null`. */
export function $getKeyNodeAndParentNode(
  code: string,
  tree: readonly CodeNode[],
): Partial<CodeNode> & { parentNode: CodeNode | null } {
  const nodes = new Map(withChildren(tree).map((node) => [node.code, node]))
  const node = nodes.get(code)
  return { ...node, parentNode: (node && nodes.get(code.slice(0, 2))) ?? null }
}

// Charging
export const $getChargeStatusObj = (): CodeTable => ({ 1: '待充电', 2: '充电中', 3: '完成充电' })
export const $getConnectionStatusObj = (): CodeTable => ({
  0: $t('offline', '离线'),
  1: $t('online', '在线'),
  '-1': $t('no_network', '脱机'),
})
export const $getWalletTypeObj = (): CodeTable => ({
  1: '充值',
  2: $t('pay', '支付'),
  3: '提现',
  4: $t('refund', '退款'),
})
/** For reservations of chargers and bookings of venues. */
export const $getChargeStatusObjreservation = (): CodeTable => ({
  1: $t('to_audit', '待审核'),
  2: $t('review_passed', '审核通过'),
  3: $t('review_rejected', '审核驳回'),
  4: '办理成功',
  5: '撤销办理',
  6: $t('appoint_success', '预约成功'),
  7: $t('cancelled', '取消预约'),
  8: $t('reservation_ended', '预约结束'),
  9: $t('order_payment_processing', '支付中'),
})

// Orders
export const $getOrderStatusObj = (): CodeTable => ({
  1: $t('finished', '已完成'),
  2: $t('refunded', '已退款'),
  3: $t('pending_pay', '待支付'),
  4: $t('refunding', '退款中'),
})
export const $getPayTypeObj = (): CodeTable => ({
  1: $t('wechat', '微信'),
  2: $t('alipay', '支付宝'),
  3: $t('cash', '现金'),
  4: '银联',
  5: '农信银行',
  6: '余额',
})

// Filters for the car park's orders. The empty key selects everything.
export const $getOrderChargeStatusObj = (): CodeTable => ({
  '': '全部状态',
  1: $t('finished', '已完成'),
  2: $t('refunded', '已退款'),
})
export const $getPayStatusObj = (): CodeTable => ({
  '': '全部类型',
  1: '微信支付',
  2: '支付宝支付',
  3: '现金支付',
})
export const $getPayChargeStatusObj = (): CodeTable => ({
  '': '全部方式',
  1: '现场',
  2: 'H5',
  3: '公众号',
  4: '微信小程序',
  5: 'App',
})

// Cars and their cards
export const $getCarNoTypeEnum = (): CodeTable => ({
  1: $t('carNoTypeList_1', '小车'),
  2: $t('carNoTypeList_2', '大车'),
  3: $t('carNoTypeList_3', '特种车'),
  4: $t('carNoTypeList_4', '黑牌车'),
  5: $t('carNoTypeList_5', '新能源'),
  6: $t('carNoTypeList_6', '大型新能源'),
})
export const $carNoTypeList = (): CodeTable => ({ 0: $t('carNoTypeList_0', '未知'), ...$getCarNoTypeEnum() })
export const $carNoTypeBoxList = (): CodeTable => ({
  1: $t('carTypeList_3', '黑名单'),
  2: $t('carTypeList_4', '白名单'),
  6: $t('carTypeList_6', '访客车'),
  7: $t('carTypeList_7', '业主车'),
  9: '业务车A',
  10: '业务车B',
  11: $t('carTypeList_11', '预约车'),
  12: $t('carTypeList_12', '租户车'),
  14: '员工车',
  16: '贵宾车',
})
export const $carTypeList = (): CodeTable => ({
  1: $t('carTypeList_1', '临时车'),
  2: $t('carTypeList_2', '月卡车'),
  3: $t('carTypeList_3', '黑名单'),
  4: $t('carTypeList_4', '白名单'),
  5: $t('carTypeList_5', '无牌车'),
  6: $t('carTypeList_6', '访客车'),
  7: $t('carTypeList_7', '业主车'),
  21: $t('carTypeList_21', '多位多车部分权益月卡车'),
  22: $t('carTypeList_22', '多位多车无权益月卡车'),
  23: $t('carTypeList_23', '区域授权月卡车'),
  24: $t('carTypeList_24', '时段月卡车'),
})
export const $getCarTypeEnum = (): CodeTable => ({ ...$carTypeList(), 8: $t('carTypeList_8', '储值车') })
export const $cardTypeList = (): CodeTable => ({
  0: $t('all', '全部'),
  1: '月卡',
  2: '短期卡',
  3: '储值卡',
})
export const $cardStauas = (): CodeTable => ({
  0: $t('all', '全部'),
  1: $t('normal', '正常'),
  2: $t('mine.expired', '过期'),
})
export const $getParkingModuleStateEnum = (): CodeTable => ({
  1: $t('normal', '正常'),
  2: $t('mine.expired', '过期'),
  3: '未开始',
  4: '暂停',
})

// Venues and spaces
export const $getApprovalProcessType = (): CodeTable => ({
  ACTIVE: $t('in_progress', '进行中'),
  COMPLETED: $t('finished', '已完成'),
  DELETED: $t('deleted', '已删除'),
  TERMINATED: '已终止',
  UNKNOWN: $t('unknown', '未知'),
})
export const $useStatusType = (): CodeTable => ({
  0: $t('use_status_0', '自住'),
  1: $t('use_status_1', '放租'),
  2: $t('use_status_2', '商用'),
  3: $t('use_status_3', '空置'),
  4: $t('use_status_4', '其他'),
  5: $t('use_status_5', '使用中'),
  6: $t('use_status_6', '空闲'),
  7: $t('use_status_7', '未营业'),
})

// People and rooms
export const $getGenderObj = (): CodeTable => ({ 0: $t('male', '男'), 1: $t('female', '女') })

/** The keys of `$getIdentityObj`, by a member's `identityType`. */
export const $getIdentityTypeObj = (): CodeTable => ({ 0: 'household', 1: 'owner', 2: 'family', 3: 'tenant' })

/** Office parks have their own words, but only in Chinese. */
function identityName(key: string, name: string, industryType?: number | string) {
  const word = $replaceText(name, industryType)
  return word === name ? $t(key, name) : word
}

/** Office parks have their own words for these: see `$replaceText`. */
export const $getIdentityObj = (industryType?: number | string): CodeTable => ({
  household: identityName('emp_type_household', '住户', industryType),
  owner: identityName('owner', '业主', industryType),
  family: identityName('family', '家属', industryType),
  tenant: identityName('tenant', '租客', industryType),
})

/** The identities that a member of such a room may have, for a picker. */
export function $getIdentityTypeList(roomType?: number | string, industryType?: number | string) {
  const names = $getIdentityObj(industryType)
  const [owner, family, tenant] = ['owner', 'family', 'tenant'].map((identity, at) => ({
    key: String(at + 1),
    value: names[identity]!,
  }))
  const type = Number(roomType || 0)
  if (type === 3) return [tenant!]
  if (type === 4) return [family!]
  return type && Number(industryType) === officeParkIndustryType
    ? [owner!, family!]
    : [owner!, family!, tenant!]
}

/** The name and colour of a room type in an office park; both are empty for any other value. */
export const $getRoomTypeInfo = (roomType?: number | string) =>
  $getRoomTypeOptions().find(({ value }) => String(value) === String(roomType)) ?? { name: '', color: '' }

/** Why charging has ended: 1000s are normal ends, 2000s are faults. */
export const $getChargeEndTypeObj = (): CodeTable => ({
  1001: '充满自停',
  1002: '达到最大充电时间',
  1003: '达到预设时间',
  1005: '达到预设电量',
  1006: '达到预设费用',
  1007: '用户拔出',
  1008: '远程控制停止',
  1999: '其他完成充电',
  2001: '系统闭锁',
  2002: '导引断开',
  2003: '断路器跳位',
  2004: '电表通信中断',
  2005: '余额不足',
  2006: '负载过大',
  2008: '动态过载',
  2009: '功率过小',
  2010: '环境温度过高',
  2011: '端口温度过高',
  2012: '过流',
  2013: '门磁开关故障',
  2014: '接触不良或保险丝烧断故障',
  2015: '交流保护动作',
  2016: '直流保护动作',
  2017: '充电模块故障',
  2018: '急停开入',
  2019: '防雷器异常',
  2020: '输出异常',
  2021: '充电无流',
  2022: '电子锁异常',
  2023: '电压异常',
  2024: '电流异常',
  2025: '单体电压异常',
  2026: '电池状态异常',
  2027: '车辆禁止充电',
  2028: '充电桩断电',
  2030: '电池组过温',
  2031: 'BMS未就绪',
  2032: '电池反接故障',
  2033: '合闸失败',
  2034: '绝缘异常',
  2061: '接收 BMS 握手报文 BHM 超时',
  2062: '接收 BMS 和车辆的辨识报文超时 BRM',
  2063: '接收电池充电参数报文超时 BCP',
  2064: '接收 BMS 完成充电准备报文超时 BRO AA时',
  2065: '接收电池充电总状态报文超时 BCS',
  2066: '接收电池充电要求报文超时 BCL',
  2067: '接收电池状态信息报文超时 BSM',
  2068: 'GB2015 电池在 BHM 阶段有电压不允许充电',
  2069: 'GB2015 辨识阶段在 BRO_AA 时候电池实际电压与 BCP 报文电池电压差距大于 5%',
  2070: '接收 BMS 中止充电报文超时',
  2071: '接收 BMS 充电统计报文超时',
  2072: '接收对侧 CCS 报文超时',
  2999: '其他异常',
})

/** The events that door devices report. */
export const $eventsList = (): CodeTable => ({
  0: '正常刷卡开门',
  1: '常开时间段内刷卡',
  2: '首卡开门(刷卡)',
  3: '多卡开门（刷卡）',
  4: '紧急状态密码开门',
  5: '常开时间段开门',
  6: '触发联动事件',
  7: '取消报警',
  8: '远程开门',
  9: '远程关门',
  10: '禁用当天常开时间段',
  11: '启用当天常开时间段',
  12: '开启辅助输出',
  13: '关闭辅助输出',
  19: '手机蓝牙开门',
  20: '临时密码开门',
  21: '人脸识别开门',
  22: '人证识别开门',
  23: '二维码开门',
  40: '刷卡间隔太短',
  41: '门非有效时间段(刷卡)',
  42: '非法时间段',
  43: '非法访问',
  44: '反潜',
  45: '互锁',
  46: '多卡验证(刷卡)',
  47: '卡未注册（即卡未授权）',
  48: '开门超时',
  49: '卡已过有效期',
  50: '开门密码错误',
  51: '门非有效时间段(按出门按钮)',
  52: '常开时间段无法关门',
  53: '卡已挂失',
  54: '黑名单用户',
  55: '验证方式错误',
  56: '韦根格式与配置不符',
  57: '多卡开门刷卡失败',
  58: '人证识别失败',
  59: '人脸识别开门失败',
  60: '身份证认证--身份证信息上传',
  61: '未到使用时间',
  62: '禁用用户权限',
  69: '复制卡',
  72: '二维码未到使用时间',
  73: '二维码已过期',
  74: '二维码开门失败',
  75: '临时密码未到使用时间',
  76: '临时密码已过期',
  77: '临时密码开门失败',
  78: '用户密码已过期',
  79: '手机蓝牙开门失败',
  80: '胁迫密码开门',
  81: '门被意外打开',
  82: '无效卡连续刷卡5次',
  83: '防拆报警',
  84: '一键报警',
  87: '紧急常闭状态下刷卡',
  120: '门已打开',
  121: '门已关闭',
  122: '出门按钮被按下',
  123: '出门按钮被弹起',
  124: '常开时间段结束',
  125: '远程开门常开',
  126: '设备启动',
  127: '密码开门',
  128: '超级用户开门',
  129: '触发出门按钮(被锁定)',
  130: '超级用户关门',
  131: '多卡开门正常开门(密码)',
  132: '首卡激活常开时间段刷卡记录(密码)',
  133: '辅助输入点断开',
  134: '辅助输入点短路',
  166: '服务器验证成功',
  167: '服务器验证',
  168: '设备添加人脸特征成功',
  169: '设备删除人脸特征成功',
  200: '呼叫房号事件',
  201: '进入管理设置',
  202: '人脸检测抓拍',
  203: 'APP已唤醒',
  204: 'APP收到来电',
  205: '未接听事件',
  206: '已接听事件',
  207: '拒接事件',
  208: '手机无响应事件',
  209: '转接电话号码事件',
  210: '对讲开门事件',
})
