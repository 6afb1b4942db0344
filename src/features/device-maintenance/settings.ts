// The settings that share the page `DeviceSetting`, each with what makes it differ from the others.
//
// A new one also needs:
// - a path in `src/navigation/routes.ts` and `./routes.ts`, and an entry in `./deviceMenu.ts`
// - its methods in `src/platform/makerPluginMethods.ts` and `simulatedDoors.ts`
// - its fields in `StoredSettings` (`./device.ts`) and `server/devices.ts`
//
// For another kind of field, such as a number with plus and minus, extend `SettingField` and `DeviceSetting.vue`.
import type { CodeTable } from '@/common/codeTables'
import { $t } from '@/locale'
import { $showToast } from '@/navigation'
import { storeSettings, type DeviceRecord } from './device'
import { askDeviceAndShowResult, type Choice, type Setting, type SettingField } from './setting'

const isKnown = (code: unknown) => code !== undefined && code !== null && code !== ''
const flag = (code: unknown) => (Number(code) ? '1' : '0')

// Checks each setting against the types of its own `read` method, then gives all of them the same type.
const setting = <Read extends Setting['read']>(differences: Setting<Read>) =>
  differences as unknown as Setting

const onlyB = '2'
// Devices don't support this one. If the user chooses it, the app only says so.
const uncheckedCpuCard = '9'

const switchAntiCopy = async (device: DeviceRecord, on: boolean) =>
  (await askDeviceAndShowResult('enableAntiCopy', device, on))
    ? storeSettings(device, { accCardAntiCopy: on ? 1 : 2 })
    : undefined

const methodsOf = (cardType?: string): CodeTable =>
  cardType === onlyB
    ? { 1: $t('verify_type_card_no', '仅卡号') }
    : {
        1: $t('verify_type_card_no', '仅卡号'),
        2: $t('verify_type_card_no_or_sector_key', '卡号或扇区密钥'),
        3: $t('verify_type_card_no_and_sector_key', '卡号加扇区密钥'),
        4: $t('verify_type_cpu_card', 'CPU卡'),
        5: $t('super_sim_card', '超级SIM卡'),
        6: $t('cpu_card_or_super_sim_card', 'CPU卡或超级SIM卡'),
        7: $t('card_number_or_cpu_card_or_super_sim_card', '卡号或CPU卡或超级SIM卡'),
        [uncheckedCpuCard]: 'cpu卡（不验证密钥）',
      }

// Leaves out unknown values, so that the form keeps its own.
const knownCards = (type: unknown, method: unknown): Choice => ({
  ...(Number(type) > 0 && { type: String(Math.min(Number(type), 3)) }),
  ...(Number(method) > 0 && { method: String(Number(method)) }),
})

const cardType = setting({
  start: { type: '1', method: '1' },
  fields: ({ type }) => [
    {
      name: 'type',
      label: $t('card_type', '卡类型'),
      options: {
        1: $t('card_type_a', 'A卡'),
        2: $t('card_type_b', 'B卡'),
        3: $t('card_type_ab', 'AB卡'),
      },
    },
    {
      name: 'method',
      label: $t('verify_type', '验证方式'),
      options: methodsOf(type),
    },
  ],
  adjust(choice) {
    if (choice.type === onlyB) choice.method = '1'
  },
  fromServer: ({ accCardType, accCardVerifyType }) => knownCards(accCardType, accCardVerifyType),
  read: 'getCardTypeVerifyType',
  fromDevice: (data) => knownCards(data.card_type, data.verification_method),
  async write(device, { type, method }) {
    if (method === uncheckedCpuCard) return $showToast($t('bt_error_code12', '功能不支持'))
    return askDeviceAndShowResult('setCardTypeVerifyType', device, Number(type), Number(method))
  },
  toServer: ({ type, method }) => ({ accCardType: Number(type), accCardVerifyType: Number(method) }),
  others: () => [
    { text: $t('enable_anti_copy', '开启防复制'), run: (device) => switchAntiCopy(device, true) },
    { text: $t('close_anti_copy', '关闭防复制'), run: (device) => switchAntiCopy(device, false) },
  ],
})

const readerMode = setting({
  start: { mode: '0' },
  fields: () => [
    {
      name: 'mode',
      label: $t('configure_read_head_mode', '配置读头模式'),
      options: { 0: $t('devType7', '门禁读头'), 1: $t('devType0', '门禁一体机') },
    },
  ],
  fromServer: ({ accReaderType }) => (isKnown(accReaderType) ? { mode: flag(accReaderType) } : {}),
  read: 'getDevReaderMode',
  fromDevice: ({ mode }) => ({ mode: flag(mode) }),
  write: (device, { mode }) => askDeviceAndShowResult('setDevReaderMode', device, Number(mode)),
  toServer: ({ mode }) => ({ accReaderType: Number(mode) }),
})

const virtual = '1'
const inOrder = '1'
const reversed = '2'

const wiegandOutput = setting({
  start: { cardMode: '0', number: '', order: inOrder },
  fields({ cardMode }) {
    const number: SettingField = {
      name: 'number',
      label: $t('virtual_card_no', '虚拟卡号'),
      placeholder: $t('virtual_card_no_desc', '虚拟卡号(10位)'),
    }
    return [
      {
        name: 'cardMode',
        label: $t('card_mode', '卡号模式'),
        options: { 0: $t('real_card_no', '真实卡号'), 1: $t('virtual_card_no', '虚拟卡号') },
      },
      ...(cardMode === virtual ? [number] : []),
      {
        name: 'order',
        label: $t('wigan_output_byte_order', '韦根输出字节序'),
        options: { 1: $t('positive_order', '正序'), 2: $t('reverse_order', '反序') },
      },
    ]
  },
  adjust(choice, changed) {
    if (changed === 'cardMode' && choice.cardMode !== virtual) choice.number = ''
  },
  fromServer: ({ accWgOutCardMode: mode, accWgOutEndian: order, accVirtualCard: number }) =>
    isKnown(mode)
      ? {
          cardMode: flag(mode),
          number: String(number ?? ''),
          order: Number(order) === 1 ? inOrder : reversed,
        }
      : {},
  read: 'getwiganOutputparams',
  fromDevice: ({ card_type: mode, 'virtual card': number, wigan_output_byte_order: order }) => ({
    cardMode: flag(mode),
    ...(Number(mode) && { number: String(number ?? '') }),
    order: Number(order) === 1 ? inOrder : reversed,
  }),
  async write(device, { cardMode, number = '', order }) {
    const isVirtual = cardMode === virtual
    if (isVirtual && !number) return $showToast($t('virtual_card_no_is_null', '虚拟卡号不能为空'))
    return askDeviceAndShowResult(
      'setWiganOutputparams',
      device,
      !isVirtual,
      order === inOrder,
      isVirtual ? number : '',
    )
  },
  toServer: ({ cardMode, number, order }) => ({
    accWgOutCardMode: Number(cardMode),
    accWgOutEndian: Number(order),
    accVirtualCard: number,
  }),
})

const normallyOpen = '1'

// Devices accept a mode for the relay, but can't report it.
const relayMode = setting({
  start: { mode: '0' },
  fields: () => [
    {
      name: 'mode',
      label: $t('normally_open_closed_mode', '常开常闭模式'),
      options: { 0: $t('normally_close', '常闭'), 1: $t('normally_open', '常开') },
    },
  ],
  fromServer: ({ accRelayStatus }) =>
    isKnown(accRelayStatus) && Number(accRelayStatus) >= 0 ? { mode: flag(accRelayStatus) } : {},
  read: 'getNormallyOpenclosedmode',
  fromDevice: () => ({}),
  write: (device, { mode }) =>
    askDeviceAndShowResult('setNormallyOpenclosedmode', device, mode === normallyOpen),
  toServer: ({ mode }) => ({ accRelayStatus: Number(mode) }),
})

export const settings = { cardType, readerMode, wiegandOutput, relayMode }
