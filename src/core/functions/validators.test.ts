/*
 * Tests the form checks with tables of texts. The functions named in `validators` return true for
 * valid text, while `validateIE` and `getPasswordError` return a message, or undefined if nothing
 * is wrong. The last table covers the masking of e-mail addresses.
 */
import { expect, test } from 'vitest'
import {
  getPasswordError,
  hiddenEmail,
  validateCNPJ,
  validateCorporateName,
  validateCPF,
  validateEmail,
  validateIE,
  validateNameAndBuyerName,
  validatePhone,
} from './validators'

const validators = { validateEmail, validatePhone, validateCPF, validateCNPJ, validateCorporateName, validateNameAndBuyerName }

// For 529.982.247-25, the weighted sums are 295 and 347. Times 10, modulo 11, they give the check
// digits 2 and 5.
test.each([
  ['validateEmail', ['ana.lima@torvale.com.br', 'a+b@x-y.io', "'ana lima'@torvale.com", 'ana@[10.0.0.1]']],
  ['validatePhone', ['(11) 98765-4321', '1133334444', '(99) 5333-4444']],
  ['validateCPF', ['529.982.247-25', ' 529 982 247 25 ', '11144477735']],
  ['validateCNPJ', ['11.222.333/0001-81', '11222333000181', '12.ABC.345/01DE-35', '12abc34501de35']],
  ['validateCorporateName', ['Torno 1_A Ltda', '']],
  ['validateNameAndBuyerName', ['Maria da Silva']],
] as const)('%s accepts', (name, texts) => {
  // The second argument of `expect` names the text in the failure message, since one test covers
  // several.
  for (const text of texts) expect(validators[name](text), text).toBe(true)
})

// The CPF ending in 24 has a wrong second check digit, the one ending in 15 a wrong first one.
// 11111111111 would pass the check digits, so only the rule against equal digits refuses it.
test.each([
  [
    'validateEmail',
    ['', 'ana', 'ana@torvale', 'ana..lima@torvale.com', '.ana@torvale.com', 'ana lima@torvale.com', 'ana@torvale.c'],
  ],
  ['validatePhone', ['', '(10) 98765-4321', '(11) 8765-4321', '(11) 88765-4321', '11 9876-5432', '119876543210']],
  ['validateCPF', ['', '529.982.247-24', '529.982.247-15', '11111111111', '5299822472', 'a5299822472']],
  ['validateCNPJ', ['', '11.222.333/0001-8', '12.ABC.345/01DE-3A']],
  ['validateCorporateName', ['Torno & Cia', 'Oficina São João']],
  ['validateNameAndBuyerName', ['', 'José', 'Maria 2']],
] as const)('%s refuses', (name, texts) => {
  for (const text of texts) expect(validators[name](text), text).toBe(false)
})

test('the length of a state registration depends on the state', () => {
  const states = 'AC AL AM AP BA CE DF ES GO MA MG MS MT PA PB PE PI PR RJ RN RO RR RS SC SE SP TO'.split(' ')
  // A state without an entry would answer an empty text with "Preencha esse campo!", so this
  // proves that each one has its lengths.
  for (const state of states) expect(validateIE(state, ''), state).toMatch(/^A Inscrição Estadual deve conter/)
  const lengths = {
    SP: [12],
    PE: [9, 14],
    PA: [9, 11],
    AP: [9, 10],
    TO: [9, 11],
    MT: [9, 11],
    BA: [8, 9],
    RN: [9, 10],
    RO: [9, 14],
  }
  for (const [state, validLengths] of Object.entries(lengths)) {
    for (const length of validLengths) expect(validateIE(state, '1'.repeat(length)), state).toBeUndefined()
  }
  // The lengths are single values, not a range: 12 lies between 9 and 14 and is still refused.
  expect(validateIE('PE', '1'.repeat(12))).toBe('A Inscrição Estadual deve conter 9 ou 14 dígitos.')
  expect(validateIE('', '')).toBe('Preencha esse campo!')
  expect(validateIE('', '1')).toBeUndefined()
})

// The first broken rule decides the message: "aaaa" is also too short, but identical characters
// are checked before the length. The two "torno" passwords have 21 and 20 characters, on either
// side of the limit. "aaAa01234" passes because case counts and only five digits are in sequence.
test.each([
  [undefined, 'Preencha esse campo!'],
  ['   ', 'Preencha esse campo!'],
  ['aaaa', 'Caracteres idênticos são inválidos!'],
  ['x012345', 'Caracteres sequenciais são inválidos!'],
  ['x543210', 'Caracteres sequenciais são inválidos!'],
  ['uvwxyz1', 'Caracteres sequenciais são inválidos!'],
  ['fedcba1', 'Caracteres sequenciais são inválidos!'],
  ['torno-7-torno-7-torno', 'Máximo 20 caracteres!'],
  ['tor1', 'Restam 2 caracteres'],
  ['tor-7', 'Restam 1 caracteres'],
  ['  tor1  ', 'Restam 2 caracteres'],
  ['tor-17', undefined],
  ['torno-7-torno-7-torn', undefined],
  ['ABCDEF', undefined],
  ['aaAa01234', undefined],
])('the new password %j gets the message %j', (password, message) => {
  expect(getPasswordError(password)).toBe(message)
})

// "maria" has five letters, enough to show two at each end. Shorter names show only the first
// letter, and a single character has nothing left to hide.
test.each([
  [undefined, ''],
  ['maria@torvale.com', 'ma*ia@t*********m'],
  ['ana@x.io', 'a**@x**o'],
  ['a@x', 'a@x'],
])('the e-mail %j is hidden as %j', (email, shown) => {
  expect(hiddenEmail(email)).toBe(shown)
})
