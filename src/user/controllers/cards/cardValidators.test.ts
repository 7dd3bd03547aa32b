/*
 * Runs the card validators on texts just inside and just outside their limits, with the date fixed
 * so that the expiry rows keep their results.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { validateCardExpiry, validateCardHolder, validateCardNumber, validateHolderPhone } from './cardValidators'

// Only `Date` is faked; timers stay real. On the last day of May, 05/27 must still pass.
beforeAll(() => void vi.useFakeTimers({ now: new Date(2027, 4, 31), toFake: ['Date'] }))
afterAll(() => void vi.useRealTimers())

// Spaces don't count in a card number: 13 digits fail, 14 pass.
test.each([
  [validateCardExpiry, '05/27', undefined],
  [validateCardExpiry, '04/27', 'Mês inválido!'],
  [validateCardExpiry, '00/30', 'Mês inválido!'],
  [validateCardExpiry, '13/30', 'Mês inválido!'],
  [validateCardExpiry, '12/26', 'Ano inválido'],
  [validateCardExpiry, '05/3', 'Ex: 01/20'],
  [validateCardNumber, '4929 7712 3300 4', 'Cartão inválido'],
  [validateCardNumber, '4929 7712 3300 45', undefined],
  [validateCardHolder, 'A'.repeat(28), undefined],
  [validateCardHolder, 'A'.repeat(29), 'Nome do cartão não pode conter mais que 30 caracteres'],
  [validateHolderPhone, '(11) 9876543', 'Número inválido'],
  [validateHolderPhone, '(11) 98765432', undefined],
])('%o checks "%s"', (validate, text, error) => expect(validate(text)).toBe(error))
