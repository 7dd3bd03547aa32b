import { maskitoTransform } from '@maskito/core'
import { expect, test } from 'vitest'
import { MaxSizeImageException } from './exceptions'
import { fieldMask, masked, maskedPhone, masks } from './masks'
import { money, parseMoney, points } from './money'

test.each([
  [1234.5, 'R$ 1.234,50'],
  [0, 'R$ 0,00'],
  [-0.001, 'R$ 0,00'],
  [-5, '-R$ 5,00'],
  [Number.NaN, 'R$ 0,00'],
])('%d reads %s', (amount, text) => {
  expect(money(amount)).toBe(text)
})

test('points are whole and never rounded up', () => {
  expect(points(1500)).toBe('1.500')
  expect(points(1234567.9)).toBe('1.234.567')
})

test.each([
  ['R$ 1.234,50', 1234.5],
  ['R$\u00a01.234,50', 1234.5],
  ['1234,5', 1234.5],
  ['1.234', 1234],
  ['12.50', 12.5],
  ['', 0],
  ['R$ ', 0],
  ['doze', 0],
])('the typed amount %j is %d', (text, amount) => {
  expect(parseMoney(text)).toBe(amount)
})

test.each([
  ['01310100', masks.zipCode, '01310-100'],
  ['01310-100', masks.zipCode, '01310-100'],
  ['01310', masks.zipCode, '01310'],
  ['013101009', masks.zipCode, '01310-100'],
  ['', masks.mobile, ''],
  ['52998224725', masks.cpf, '529.982.247-25'],
  ['11222333000181', masks.cnpj, '11.222.333/0001-81'],
  ['12abc34501de35', masks.cnpj, '12.ABC.345/01DE-35'],
  ['12.ABC.345/01DE-35', masks.cnpj, '12.ABC.345/01DE-35'],
  ['0531', masks.validity, '05/31'],
])('%j over %s reads %j, shown and typed', (text, mask, expected) => {
  expect(masked(text, mask)).toBe(expected)
  expect(maskitoTransform(text, fieldMask(mask))).toBe(expected)
})

test.each([
  ['+55 92 98877-6655', '(92) 988776655'],
  ['5592988776655', '(92) 988776655'],
  ['+55 (0) 92 3344-5566', '(92) 33445566'],
  ['0 11 3333-4444', '(11) 33334444'],
  ['0 15 11 98765-4321', '(11) 987654321'],
  ['55 99988-7766', '(55) 999887766'],
  ['(55) 3344-5566', '(55) 33445566'],
  ['(11) 98765-4321', '(11) 987654321'],
])('a field takes the phone %j from its area code on', (text, expected) => {
  expect(maskitoTransform(text, fieldMask(masks.phone))).toBe(expected)
})

test('phones are masked by their length', () => {
  expect(maskedPhone('11987654321')).toBe('(11) 98765-4321')
  expect(maskedPhone('1133334444')).toBe('(11) 3333-4444')
})

test('exceptions tell their name and message', () => {
  expect(String(new MaxSizeImageException('5 MB'))).toBe('MaxSizeImageException: 5 MB')
})
