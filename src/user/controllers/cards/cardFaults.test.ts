/*
 * Checks the card field functions at their limits: a row holds a function, a text and the expected
 * message, or undefined if the text passes.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { holderFault, numberFault, phoneFault, validityFault } from './cardFaults'

// `Date` counts months from zero, so this is 31 May 2027: 05/27 still passes, 04/27 has expired.
beforeAll(() => void vi.useFakeTimers({ now: new Date(2027, 4, 31), toFake: ['Date'] }))
afterAll(() => void vi.useRealTimers())

test.each([
  [validityFault, '05/27', undefined],
  [validityFault, '04/27', 'Mês inválido!'],
  [validityFault, '00/30', 'Mês inválido!'],
  [validityFault, '13/30', 'Mês inválido!'],
  [validityFault, '12/26', 'Ano inválido'],
  [validityFault, '05/3', 'Ex: 01/20'],
  [numberFault, '4929 7712 3300 4', 'Cartão inválido'],
  [numberFault, '4929 7712 3300 45', undefined],
  [holderFault, 'A'.repeat(28), undefined],
  [holderFault, 'A'.repeat(29), 'Nome do cartão não pode conter mais que 30 caracteres'],
  [phoneFault, '(11) 9876543', 'Número inválido'],
  [phoneFault, '(11) 98765432', undefined],
])('%o of "%s"', (fault, text, message) => expect(fault(text)).toBe(message))
