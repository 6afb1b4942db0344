import { beforeEach, expect, test } from 'vitest'
import { hideToast } from '@/navigation'
import { feedback } from '@/navigation/dialogs'
import {
  $checkIDNumber,
  $hkCheckIDNumber,
  $idCardManage,
  $macaoCheckIDNumber,
  $twCheckIDNumber,
} from './certificates'
import {
  $checkPhoneNumber,
  $formCheck,
  $formSubmitCheck,
  $getEmailReg,
  $getPhoneReg,
  $regExp,
  $validatePassword,
} from './validation'

beforeEach(hideToast)
const toast = () => feedback.toast?.title

test('trims the form’s texts and reports only the first error', () => {
  const form = { name: '　陈晓雨 ', phone: ' \n', note: ' a ', gender: -1 }
  const gender = { name: 'gender', rules: [{ betweenD: [0, 1], message: 'gender' }] } as const
  const required = (name: 'name' | 'phone') => ({ name, rules: [{ required: true, message: name }] })

  expect($formSubmitCheck(form, [required('name'), required('phone'), gender])).toBe(false)
  expect(form).toEqual({ name: '陈晓雨', phone: '', note: 'a', gender: -1 })
  expect(toast()).toBe('phone')
  expect($formSubmitCheck(form, [required('name'), gender])).toBe(false)
  expect(toast()).toBe('gender')
})

test.each([
  [{ required: false }, '', true],
  [{ required: true }, 0, true],
  [{ reg: '^\\d+$' }, 12, true],
  [{ reg: /^\d+$/, betweenD: [20] }, 12, true],
  [{ reg: /./ }, undefined, false],
  [{ betweenD: [0, 1] }, 2, true],
  [{ betweenD: [0, 1] }, undefined, true],
])('the rule %j accepts the value %j: %s', (rule, value, passes) => {
  expect($formSubmitCheck({ value }, [{ name: 'value', rules: [{ ...rule, message: 'fault' }] }])).toBe(
    passes,
  )
})

test('checks the length of a password and its repetition', () => {
  const check = (password: string, password2: string) =>
    $formCheck({ password, password2 }, [
      { name: 'password', checkType: 'string', checkRule: '6,16', errorMsg: 'length' },
      { name: 'password2', checkType: 'same', checkRule: password, errorMsg: 'differs' },
    ])
  expect(check('123456', '123456')).toBe(true)
  expect(check('1234567890123456', '1')).toBe(false)
  expect(toast()).toBe('differs')
  expect(check('12345678901234567', '')).toBe(false)
  expect(toast()).toBe('length')
})

const matches = (pattern: RegExp) => (text: string) => pattern.test(text)

test.each([
  [
    'mobile numbers by the strict rule',
    matches($getPhoneReg()),
    ['13800000001', '17100000001', '16200000001', '17400000001', '19500000001'],
    ['12000000001', '14600000001', '16800000001', '19400000001', '138000000011'],
  ],
  ['mobile numbers by the loose rule', $checkPhoneNumber, ['12000000001'], ['11000000001', '1200000000']],
  [
    'e-mail addresses',
    matches($getEmailReg()),
    ['a.b-c_1@mail.hestrel.example'],
    ['a@example', 'a@b_c.example', 'a..b@c.example'],
  ],
  [
    'identity numbers',
    $checkIDNumber,
    ['44030119900101123x', '440301900101123', 'A123456(A)', 'A123456（3）'],
    ['44030119901301123X', '44030119900101123', '440301170001011234', 'a123456(A)', 'A123456(3）'],
  ],
  [
    'Hong Kong identity numbers',
    $hkCheckIDNumber,
    ['a123456(a)', 'AB123456(7)', ' A123456(7)'],
    ['A123456（7）', ' AB123456(7)'],
  ],
  ['Macao identity numbers', $macaoCheckIDNumber, ['1234567(8)', '5234567(a)x'], ['2234567(8)']],
  ['Taiwan identity numbers', $twCheckIDNumber, ['A123456789'], ['L123456789', 'S123456789', 'a123456789']],
  ['real names', matches($regExp.realNameRegExp), ['王强', '古丽娜尔·买买提', '𠮷䶮'], ['王', '王·', 'Li']],
])('accepts valid and rejects invalid %s', (_, test, right, wrong) => {
  expect(right.filter((text) => !test(text))).toEqual([])
  expect(wrong.filter(test)).toEqual([])
})

test('a password needs every kind of character, and none three times in a row', () => {
  const message = (text: string) => {
    const verdict = $validatePassword(text)
    return verdict.valid ? '' : verdict.message
  }
  expect(message('Hestrel.1')).toBe('')
  for (const text of ['Hestr.1', 'Hestrel#1', 'hestrel.1', 'HESTREL.1', 'Hestrel.x', 'Hestrel12'])
    expect(message(text)).toBe('密码需8位以上，含大小写字母、数字和特殊字符（@$!%*?&.）')
  expect(message('Hestrel.111')).toBe('密码包含连续重复字符')
})

test('reads the gender from an identity number', () => {
  const { getGender } = $idCardManage
  expect(getGender('440301199001011234')).toBe(0)
  expect(getGender('440301900101124')).toBe(1)
  expect(getGender('4403011990010112')).toBe('')
})

test('finds the pictures of a rich text', () => {
  const text = '<img src="https://a.example/1.png" alt=x><IMG SRC = \'2.png\'>'
  expect(text.match($regExp.imgRegExp)).toEqual(['src="https://a.example/1.png"', "SRC = '2.png'"])
})
