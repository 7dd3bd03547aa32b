/*
 * Checks the amounts, masks and error texts that customers see, mostly with tables that pair an
 * input with its expected text. The masks are tested at three levels: `applyMask` for plain texts,
 * `maskitoTransform` for a whole value put through a field's options, and `insertText` for a
 * single edit at a caret. Only the last one reaches the rules for typing and pasting, because
 * these depend on the old value, the caret and the inserted text.
 */
import { Maskito, maskitoTransform } from '@maskito/core'
import { expect, test } from 'vitest'
import { MaxSizeImageException } from './exceptions'
import { applyMask, formatPhone, getFieldMask, masks } from './masks'
import { formatMoney, formatPoints, parseMoney } from './money'

// -0.001 rounds to -0 cents, which `|| 0` turns into 0, so no minus sign appears. -0.05 is -5
// cents: padded to "005", it splits into "0" and "05".
test.each([
  [1234.5, 'R$ 1.234,50'],
  [0, 'R$ 0,00'],
  [-0.001, 'R$ 0,00'],
  [-5, '-R$ 5,00'],
  [-0.05, '-R$ 0,05'],
  [-123456.7, '-R$ 123.456,70'],
  [Number.NaN, 'R$ 0,00'],
])('the amount %d is shown as %s', (amount, text) => {
  expect(formatMoney(amount)).toBe(text)
})

test('points are shown as whole numbers and never rounded up', () => {
  expect(formatPoints(1500)).toBe('1.500')
  expect(formatPoints(1234567.9)).toBe('1.234.567')
  // No point may follow the minus sign: between "-" and "1" there is a word boundary, where the
  // `\B` in `groupDigits` doesn't match.
  expect(formatPoints(-150)).toBe('-150')
})

// A point counts as a decimal point only if one or two digits follow it: "12.50" is 12.5, but
// "1.234" is 1234. The second row has a no-break space, which `\s` removes too.
test.each([
  ['R$ 1.234,50', 1234.5],
  ['R$\u00a01.234,50', 1234.5],
  ['1234,5', 1234.5],
  ['1.234', 1234],
  ['12.50', 12.5],
  ['', 0],
  ['R$ ', 0],
  ['doze', 0],
])('the text %j means the amount %d', (text, amount) => {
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
])('%j with the mask %s becomes %j, in a text and in a field', (text, mask, expected) => {
  // Both ways must agree, so that a stored value looks the same in a text as in a field. The ninth
  // digit of "013101009" is dropped because the mask has no place left for it.
  expect(applyMask(text, mask)).toBe(expected)
  expect(maskitoTransform(text, getFieldMask(mask))).toBe(expected)
})

// 55 is removed only after a "+" or if the number has more than 11 digits. "55 99988-7766" has
// exactly 11 and no "+", so 55 stays as its area code. In "+55 (0) 92 3344-5566", the zero behind
// the country code goes as well.
test.each([
  ['+55 92 98877-6655', masks.phone, '(92) 988776655'],
  ['5592988776655', masks.phone, '(92) 988776655'],
  ['+55 (0) 92 3344-5566', masks.phone, '(92) 33445566'],
  ['0 11 3333-4444', masks.phone, '(11) 33334444'],
  ['0 15 11 98765-4321', masks.phone, '(11) 987654321'],
  ['55 99988-7766', masks.phone, '(55) 999887766'],
  ['(55) 3344-5566', masks.phone, '(55) 33445566'],
  ['(11) 98765-4321', masks.phone, '(11) 987654321'],
  ['CNPJ: 11.222.333/0001-81', masks.cnpj, '11.222.333/0001-81'],
  ['CNPJ11222333000181', masks.cnpj, '11.222.333/0001-81'],
  ['Vale Forte, 12.abc.345/01de-35', masks.cnpj, '12.ABC.345/01DE-35'],
  ['Av. Paulista, 1578, São Paulo, 01310-100', masks.zipCode, '01310-100'],
  ['Rua das Flores, 12345 - CEP 01.310-100, tel. (11) 98765-4321', masks.zipCode, '01310-100'],
  ['Rua das Flores, 12, CEP 01310 – 100, tel. 33445566', masks.zipCode, '01310-100'],
  ['12/2030 ', masks.validity, '12/30'],
  ['12-2030', masks.validity, '12/30'],
  ['2030-12', masks.validity, '12/30'],
])('%j, pasted or filled in by the phone, fits the mask %s', (text, mask, expected) => {
  // `applyMask` isn't tested here, because it removes no prefix: it would turn "+55 92 98877-6655"
  // into "(55) 929887766".
  expect(maskitoTransform(text, getFieldMask(mask))).toBe(expected)
})

/** Inserts a text into a masked field, as if the customer had typed or pasted it. */
function insertText(mask: string, { value, data, caret }: { value: string; data: string; caret: number }) {
  const field = document.createElement('input')
  document.body.append(field)
  field.value = value
  const maskito = new Maskito(field, getFieldMask(mask))
  field.focus()
  field.setSelectionRange(caret, caret)
  // The event must be cancelable, or the mask couldn't stop the raw text from being inserted
  // below. A pasted text uses "insertText" too, since the preprocessors recognise typing by a
  // length of 1.
  const init = { data, inputType: 'insertText', cancelable: true }
  // browsers change the text unless `beforeinput` was cancelled
  if (field.dispatchEvent(new InputEvent('beforeinput', init))) {
    field.value = value.slice(0, caret) + data + value.slice(caret)
    field.dispatchEvent(new InputEvent('input', init))
  }
  maskito.destroy()
  return field.value
}

// The phone mask has 14 characters. The first value fills it and the second has 13, so only the
// second has room for a digit at 7. In the last row the field is full too, but the caret is at its
// end, so the digit is kept: "011987654321" loses its zero and fits.
test.each([
  ['in the middle of a full number is ignored', '(11) 987654321', '5', 7, '(11) 987654321'],
  ['in the middle of a shorter number is inserted', '(11) 98765432', '5', 7, '(11) 985765432'],
  ['at the end of a number with a 0 before its area code removes the 0', '(01) 198765432', '1', 14, '(11) 987654321'],
])('a digit typed %s', (_, value, data, caret, expected) => {
  expect(insertText(masks.phone, { value, data, caret })).toBe(expected)
})

// "000000" isn't one of the `masks`, so a text is complete with as many digits as the mask has,
// here 6. The card number, the code and the state registration are shorter than their masks and
// count as complete because of `shortestLengths`.
test.each([
  ['a whole text', '000000', '111111', 'Sua chave: 222222', '222222'],
  ['a whole text', masks.cpf, '529.982', '111.444.777-35', '111.444.777-35'],
  ['a whole text', masks.cnpj, '11.222.333/0001-81', 'CNPJ: 12.abc.345/01de-35', '12.ABC.345/01DE-35'],
  ['a whole text', masks.validity, '12/30', '01/2031', '01/31'],
  ['a whole address', masks.zipCode, '80010-000', 'Av. Paulista, 1578, 01310-100 São Paulo', '01310-100'],
  ['a landline number', masks.phone, '(11) 987654321', '+55 92 3344-5566', '(92) 33445566'],
  ['a card number with 14 digits', masks.cardNumber, '4111 1111 1111 1111', '30569309025904', '3056 9309 0259 04'],
  ['a code with 3 digits', masks.securityCode, '123', '456', '456'],
  ['a state registration', masks.stateRegistration, '110042490114', '062.307.904/0081', '0623079040081'],
])('%s that is pasted into a field with the mask %s replaces %j', (_, mask, value, data, expected) => {
  expect(insertText(mask, { value, data, caret: value.length })).toBe(expected)
})

// These texts are too short to replace the old one: "98765-4321" has 9 digits and a phone number
// needs 10. "+55 98765-4321" also has 9 after its prefix, so the full field stays as it was.
// "011/3344-5566" is complete, and its area code survives the cut at "/" because fewer than four
// digits precede it.
test.each([
  [masks.phone, '(11) ', '98765-4321', '(11) 987654321'],
  [masks.phone, '(11) ', '3333-4444', '(11) 33334444'],
  [masks.phone, '(11) ', '99912-3456 - ramal 12', '(11) 999123456'],
  [masks.phone, '(11) 912345678', '+55 98765-4321', '(11) 912345678'],
  [masks.phone, '(11) ', '98765-4321 ou 3344-5566', '(11) 987654321'],
  [masks.phone, '', '011/3344-5566', '(11) 33445566'],
  [masks.zipCode, '01310', '-100', '01310-100'],
  [masks.cardNumber, '4111 1111', '1111 1111', '4111 1111 1111 1111'],
])('the missing part of a text, pasted into a field with the mask %s, completes %j', (mask, value, data, expected) => {
  expect(insertText(mask, { value, data, caret: value.length })).toBe(expected)
})

test('the length of a phone number decides its mask', () => {
  expect(formatPhone('11987654321')).toBe('(11) 98765-4321')
  expect(formatPhone('1133334444')).toBe('(11) 3333-4444')
})

test('the text of an exception has its name and message', () => {
  expect(String(new MaxSizeImageException('5 MB'))).toBe('MaxSizeImageException: 5 MB')
})
