import { expect, test } from 'vitest'
import { stripAccents, validateCorporateNameField, validateNameField } from './fieldValidators'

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
