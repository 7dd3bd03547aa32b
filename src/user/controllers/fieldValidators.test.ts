/*
 * Runs the validators of names, tax ids and house numbers on typed texts and compares the exact
 * message, because this shows which of the rules has refused a text. `undefined` means that the
 * field is valid.
 */
import { expect, test } from 'vitest'
import {
  stripAccents,
  validateCorporateNameField,
  validateHouseNumberField,
  validateLoginField,
  validateNameField,
} from './fieldValidators'

test.each([
  ['João de Sá', 'Joao de Sa'],
  ['Ana Sá', 'Ana Sa'],
  ["Maria D'Ávila", 'Maria DAvila'],
  ['Maria D’Ávila', 'Maria DAvila'],
  ['Maria D´Ávila', 'Maria DAvila'],
])('the name %j is valid, and sent as %j', (name, sentName) => {
  expect(validateNameField(name)).toBeUndefined()
  expect(stripAccents(name)).toBe(sentName)
})

// The digit in 'Mariana 2' is refused before anything looks for a surname, so its message differs
// from that of 'Mariana S'.
test.each([
  ['’', 'Preencha esse campo!'],
  ['Mariana', 'Digite seu nome e sobrenome!'],
  ['Mariana S', 'Digite seu nome e sobrenome!'],
  ['Mariana de', 'Digite seu nome e sobrenome!'],
  ['MARIANA DA', 'Digite seu nome e sobrenome!'],
  ['Mariana 2', 'Informe apenas letras!'],
])('the name %j gets the message %j', (name, message) => {
  expect(validateNameField(name)).toBe(message)
})

test('a company’s name may contain an apostrophe, but something else must be left without it', () => {
  expect(validateCorporateNameField("Sant'Ana Ferragens")).toBeUndefined()
  expect(validateCorporateNameField("'")).toBe('Preencha esse campo!')
})

// A row without a message expects a valid text. Only a leading "CPF" or "CNPJ" is cut off, so 'Meu
// CPF é …' keeps its letters and counts as a CNPJ. '11.222.333/0001' does so because 12 digits are
// too many for a CPF.
test.each([
  ['CPF: 529.982.247-25'],
  ['cnpj 12.abc.345/01de-35'],
  ['CPF: 529.982.247-26', 'CPF inválido.'],
  ['11.222.333/0001', 'CNPJ inválido.'],
  ['Meu CPF é 529.982.247-25', 'CNPJ inválido.'],
])('the tax id %j, with which somebody signs in, gets the message %j', (text, message?: string) => {
  expect(validateLoginField(text)).toBe(message)
})

test('a house number has up to five characters, without the blank that a keyboard adds', () => {
  // The blank at the end is trimmed, which leaves five characters. The one inside '1578 A' counts,
  // which makes six.
  expect(validateHouseNumberField('1578A ')).toBeUndefined()
  expect(validateHouseNumberField('1578 A')).toBe('Máximo 5 caracteres!')
})
