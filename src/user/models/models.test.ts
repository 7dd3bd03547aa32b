import { expect, test } from 'vitest'
import { AddressModel } from '#/core/models/AddressModel'
import { CompanyModel } from '#/core/models/CompanyModel'
import { CreditCartModel } from '#/core/models/CreditCartModel'

test('an address has masked and shortened fields', () => {
  const json = {
    id: '12',
    cep: '01310100',
    ddd: '11',
    telefone: '33334444',
    numero: 1578,
    responsavel: 'maria aparecida da silva',
  }
  expect(AddressModel.fromJson(json)).toMatchObject({
    id: 12,
    zipCodeMasked: '01310-100',
    phone: '1133334444',
    phoneMasked: '(11) 3333-4444',
    number: '1578',
    recipientShort: 'MARIA APARECIDA',
  })
  expect(AddressModel.fromJson({ id: 'x', telefone: '33334444', responsavel: 'joão' })).toMatchObject({
    id: 0,
    phone: '',
    phoneMasked: '',
    recipientShort: 'joão',
  })
})

test('a postal code has only digits, however the service writes it', () => {
  expect(AddressModel.fromJson({ cep: '01310-100' })).toMatchObject({ zipCode: '01310100', zipCodeMasked: '01310-100' })
})

test('a company without an address gets a blank one', () => {
  const company = CompanyModel.fromJson({ codCliente: '123', cpfCnpj: '12ABC34501DE35', inscricaoSuframa: 99, enderecos: [] })
  expect(company).toMatchObject({ idClient: 123, cnpjMasked: '12.ABC.345/01DE-35', suframaRegistration: '99' })
  expect(company.address).toEqual(AddressModel.fromJson({}))
})

test('a saved card has the icon of its brand, and is rejected without a year', () => {
  const json = { id: 57, numeroCartao: ' 4111 1111 1111 1111', nomeCartao: 'maria da silva', mesCartao: '05', anoCartao: '2031' }
  expect(CreditCartModel.fromJson({ ...json, bandeiraClass: 'masterC' })).toMatchObject({
    cardNumber: '4111111111111111',
    nameCard: 'MARIA DA SILVA',
    monthYearCard: '05/2031',
    imageCard: 'master',
  })
  expect(CreditCartModel.fromJson({ ...json, bandeiraClass: 'VISA' }).imageCard).toBe('default')
  expect(() => CreditCartModel.fromJson({ ...json, anoCartao: undefined })).toThrow('Formato inválido de dados')
})
