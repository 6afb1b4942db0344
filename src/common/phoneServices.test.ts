import { expect, test } from 'vitest'
import { $getKeyNodeAndParentNode, type CodeNode } from './phoneServices'

test('finds an entry and its group', () => {
  const company: CodeNode = { code: '0201', name: '快递公司' }
  const couriers: CodeNode = { code: '02', name: '快递', fullName: '快递员', children: [company] }
  const tree = [
    { code: '0101', name: '亲友' },
    { name: '其他', children: [couriers] },
  ]
  expect($getKeyNodeAndParentNode('0201', tree)).toEqual({ ...company, parentNode: couriers })
  expect($getKeyNodeAndParentNode('02', tree).parentNode).toBe(couriers)
  expect($getKeyNodeAndParentNode('0101', tree)).toMatchObject({ name: '亲友', parentNode: null })
  expect($getKeyNodeAndParentNode('0299', tree)).toEqual({ parentNode: null })
})
