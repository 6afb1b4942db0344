// Checks the network addresses that the user enters for a device.
import type { Check } from '@/components'
import type { StaticAddress } from '@/platform/makerPlugins'

const part = String.raw`(\d{1,2}|1\d\d|2[0-4]\d|25[0-5])`
const address = new RegExp(`^${part}(\\.${part}){3}$`)

// All subnet masks with 0 to 31 leading ones.
const masks = Array.from({ length: 32 }, (_, ones) =>
  [0, 8, 16, 24].map((before) => 256 - 2 ** (8 - Math.min(Math.max(ones - before, 0), 8))).join('.'),
)

const partsOf = (text: string) => text.split('.').map(Number)

function areInOneNetwork(one: string, other: string, mask: string) {
  const others = partsOf(other)
  const masked = partsOf(mask)
  return partsOf(one).every((value, at) => (value & masked[at]!) === (others[at]! & masked[at]!))
}

export function addressChecks({
  staticIP,
  subnetMask,
  gateway,
  dnsServer,
}: Omit<StaticAddress, 'dhcpEnable'>): Check[] {
  return [
    [staticIP, 'IP地址不能为空'],
    [address.test(staticIP), 'IP地址不合法'],
    [subnetMask, '子网掩码不能为空'],
    [masks.includes(subnetMask), '子网掩码不合法'],
    [gateway, '网关不能为空'],
    [address.test(gateway), '网关不合法'],
    [dnsServer, 'DNS服务器地址不能为空'],
    [address.test(dnsServer), 'DNS服务器地址不合法'],
    [new Set([staticIP, subnetMask, gateway]).size === 3, '地址输入错误'],
    [areInOneNetwork(staticIP, gateway, subnetMask), 'IP地址与子网掩码、网关地址不匹配！'],
  ]
}
