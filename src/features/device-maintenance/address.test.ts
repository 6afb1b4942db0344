import { expect, test } from 'vitest'
import { addressChecks } from './address'

const good = {
  staticIP: '192.168.1.20',
  subnetMask: '255.255.255.0',
  gateway: '192.168.1.1',
  dnsServer: '192.168.1.1',
}
const messageFor = (change: Partial<typeof good>) =>
  addressChecks({ ...good, ...change }).find(([holds]) => !holds)?.[1]

test.each([
  [{}, undefined],
  [{ staticIP: '' }, 'IP地址不能为空'],
  [{ staticIP: '192.168.01.20' }, undefined],
  [{ staticIP: '192.168.01.020' }, 'IP地址不合法'],
  [{ staticIP: '192.168.1.256' }, 'IP地址不合法'],
  [{ staticIP: '192.168.1.20 ' }, 'IP地址不合法'],
  [{ staticIP: '192.168.1.20.1' }, 'IP地址不合法'],
  [{ subnetMask: '' }, '子网掩码不能为空'],
  [{ subnetMask: '255.255.255.255' }, '子网掩码不合法'],
  [{ subnetMask: '255.0.255.0' }, '子网掩码不合法'],
  [{ subnetMask: '255.255.0.0a' }, '子网掩码不合法'],
  [{ subnetMask: '0.0.0.0', gateway: '10.0.0.1' }, undefined],
  [{ subnetMask: '255.255.254.0', gateway: '192.168.0.1' }, undefined],
  [{ subnetMask: '255.255.255.240', gateway: '192.168.1.17' }, undefined],
  [{ gateway: '' }, '网关不能为空'],
  [{ gateway: '192.168.1' }, '网关不合法'],
  [{ gateway: '192.168.1.20' }, '地址输入错误'],
  [{ gateway: '192.168.2.1' }, 'IP地址与子网掩码、网关地址不匹配！'],
  [{ dnsServer: '' }, 'DNS服务器地址不能为空'],
  [{ dnsServer: 'dns.example' }, 'DNS服务器地址不合法'],
  [{ dnsServer: '203.0.113.1' }, undefined],
])('a network address with %o gives the message: %s', (change, message) =>
  expect(messageFor(change)).toBe(message),
)
