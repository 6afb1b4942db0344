import { expect, test } from 'vitest'
import { store } from '@/platform/storage'
import { admittedStrangerIdentities, identityName } from './identities'

test.each([
  [{}, '快递 13, 外卖 11, 临访'],
  [{ supportIdentityCode: [], isSupportVis: 0 }, '快递 13, 外卖 11'],
  [{ supportIdentityCode: null }, '快递 13, 外卖 11, 临访'],
  [{ supportIdentityCode: ['0201', '0303'] }, '快递 1, 外卖 1, 临访'],
  [{ supportIdentityCode: ['0201'], isSupportVis: 1 }, '快递 1, 临访'],
  [{ supportIdentityCode: ['0201'], isSupportVis: 0 }, '快递 1'],
])('a door with %o admits %s', (door, admitted) => {
  store('pxyDevInfo', door)
  const names = admittedStrangerIdentities().map(({ name, children }) =>
    [name, children?.length].join(' ').trim(),
  )
  expect(names.join(', ')).toBe(admitted)
})

test.each([
  ['0201', '快递员(顺丰速运)'],
  ['0101', '住户'],
  ['0401', '临访人员'],
  ['0000', undefined],
  ['', undefined],
])('the identity code "%s" is called %s', (code, name) => expect(identityName(code)).toBe(name))
