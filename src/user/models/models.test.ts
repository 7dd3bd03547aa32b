/*
 * Checks how models turn the service's JSON into values for the pages: masks, shortened names,
 * removed separators and fallbacks for missing fields. Each test calls `fromJson` directly and
 * shares no state with the others, so their order doesn't matter.
 */
import { expect, test } from 'vitest'
import { AddressModel } from '#/core/models/AddressModel'
import { CompanyModel } from '#/core/models/CompanyModel'
import { CreditCartModel } from '#/core/models/CreditCartModel'
import { UserModel } from '#/core/models/UserModel'
import { FavoriteProductModel } from './FavoriteProductModel'

test('an address has masked and shortened fields', () => {
  const json = {
    id: '12',
    cep: '01310100',
    ddd: '11',
    telefone: '33334444',
    numero: 1578,
    responsavel: 'maria aparecida da silva',
  }
  // `phone` joins the area code "11" and "33334444". The id becomes a number, while the house
  // number 1578 becomes a text.
  expect(AddressModel.fromJson(json)).toMatchObject({
    id: 12,
    zipCodeMasked: '01310-100',
    phone: '1133334444',
    phoneMasked: '(11) 3333-4444',
    number: '1578',
    recipientShort: 'MARIA APARECIDA',
  })
  // Without an area code the phone is empty rather than incomplete. An id that isn't a number
  // becomes 0, and a single name stays as written.
  expect(AddressModel.fromJson({ id: 'x', telefone: '33334444', responsavel: 'joão' })).toMatchObject({
    id: 0,
    phone: '',
    phoneMasked: '',
    recipientShort: 'joão',
  })
})

test('postal codes, phone numbers and tax ids have no separators, however the service writes them', () => {
  const address = AddressModel.fromJson({ cep: '01310-100', ddd: '11', telefone: '3333-4444' })
  expect(address).toMatchObject({ zipCode: '01310100', zipCodeMasked: '01310-100', phone: '1133334444' })
  expect(address.phoneMasked).toBe('(11) 3333-4444')
  // Only the separators go: this tax id contains letters, which must survive.
  expect(CompanyModel.fromJson({ cpfCnpj: '12.ABC.345/01DE-35' }).cnpj).toBe('12ABC34501DE35')
  const customer = UserModel.fromJson({
    cpfCnpj: '529.982.247-25',
    telefone: '98765-4321',
    notaFiscal: { cpf: '111.444.777-35' },
  })
  // Unlike an address, a customer keeps a phone number that came without an area code.
  expect(customer).toMatchObject({ document: '52998224725', phone: '987654321', documentNF: '11144477735' })
})

test('a company without an address gets a blank one', () => {
  const company = CompanyModel.fromJson({ codCliente: '123', cpfCnpj: '12ABC34501DE35', inscricaoSuframa: 99, enderecos: [] })
  expect(company).toMatchObject({ idClient: 123, cnpjMasked: '12.ABC.345/01DE-35', suframaRegistration: '99' })
  // The blank address equals one read from `{}`, so it has all the usual fields and isn't
  // undefined.
  expect(company.address).toEqual(AddressModel.fromJson({}))
})

test('a saved card has the icon of its brand, and is rejected without a year', () => {
  const json = { id: 57, numeroCartao: ' 4111 1111 1111 1111', nomeCartao: 'maria da silva', mesCartao: '05', anoCartao: '2031' }
  // The spaces in the card number go, and "05" and "2031" are joined to "05/2031".
  expect(CreditCartModel.fromJson({ ...json, bandeiraClass: 'masterC' })).toMatchObject({
    cardNumber: '4111111111111111',
    nameCard: 'MARIA DA SILVA',
    monthYearCard: '05/2031',
    imageCard: 'master',
  })
  expect(CreditCartModel.fromJson({ ...json, bandeiraClass: 'VISA' }).imageCard).toBe('default')
  // Without a year the expiry date would be incomplete, so the model throws instead of returning a
  // card.
  expect(() => CreditCartModel.fromJson({ ...json, anoCartao: undefined })).toThrow('Formato inválido de dados')
})

test('a favourite without a cash price costs the sum of its instalments', () => {
  const json = { codItem: 7, codProduto: 1001, qtdeParcelas: 10, valorParcela: 25 }
  // A cash price from the service wins, although the instalments add up to 250.
  expect(FavoriteProductModel.fromJson({ ...json, precoBoleto: 229.9 }).cashPrice).toBe(229.9)
  // 10 instalments of 25 make 250.
  expect(FavoriteProductModel.fromJson(json).cashPrice).toBe(250)
})
