import { afterEach, describe, expect, test } from 'vitest'
import { Data } from '#/appConfig/Data'
import { Answer } from '#/core/repository/http'
import { AddressModel } from './AddressModel'
import { GuaranteesModel } from './GuaranteesModel'
import { InstallmentsModel } from './InstallmentsModel'
import { PayloadStatusWebSocketModel } from './PayloadStatusWebSocketModel'
import { PhoneModel } from './PhoneModel'
import { ProductCardModel } from './ProductCardModel'
import { read } from './read'
import { UserModel } from './UserModel'
import { VoltageModel } from './VoltageModel'

describe('reading', () => {
  test('numbers come as numbers or as texts', () => {
    const values = { a: 199.9, b: '199.90', c: '199,90', d: '', e: null, f: '12', g: 12.5, h: '1.199,90', i: '9,9,9' }
    const { decimal, integer } = read(values)
    expect(['a', 'b', 'c', 'h'].map(key => decimal(key, -1))).toEqual([199.9, 199.9, 199.9, 1199.9])
    expect(['d', 'e', 'i'].map(key => decimal(key, -1))).toEqual([-1, -1, -1])
    expect(['f', 'g', 'd'].map(key => integer(key, -1))).toEqual([12, -1, -1])
    expect(InstallmentsModel.fromJson({ valorParcela: '10.5' })).toMatchObject({ quantidadeParcelas: 1, valorParcela: 10.5 })
  })

  test('yes and no come in whatever form', () => {
    const { flag } = read({
      a: true,
      b: 'true',
      c: 'TRUE',
      d: 1,
      e: '1',
      f: false,
      g: 'false',
      h: 0,
      i: '0',
      j: null,
      k: 'constructor',
    })
    expect([...'abcde'].map(key => flag(key))).toEqual([true, true, true, true, true])
    expect([...'fghi'].map(key => flag(key, true))).toEqual([false, false, false, false])
    expect([...'jkl'].map(key => flag(key, null))).toEqual([null, null, null])
  })

  test.each([
    ['a page of it', { conteudo: [{ id: 1 }], pagina: 1, total: 1 }, [{ id: 1 }]],
    ['an empty page', { conteudo: [], pagina: 1, total: 0 }, []],
    ['a refusal', { response: false, message: 'Erro', validacoes: [] }, undefined],
    ['two lists', { um: [], dois: [] }, undefined],
    ['a record', { conteudo: [], endereco: {} }, undefined],
  ])('a list may come as %s', (_, results, list) => {
    const answer = new Answer(200, new TextEncoder().encode(JSON.stringify({ results })))
    expect(answer.list('results', json => json)).toEqual(list)
    expect(read({ results }).list('results', json => json, undefined)).toEqual(list)
  })

  test('a list leaves out records without what they need, and hides no other error', () => {
    const { list } = read({ tensao: [{ id: 7, tensao: '220V Bivolt' }, { tensao: '110V' }], garantias: [{ idGarantia: 1 }] })
    expect(list('tensao', VoltageModel.fromJson)).toEqual([{ id: 7, tensao: '220V Bivolt' }])
    expect(list('garantias', GuaranteesModel.fromJson)).toEqual([])
    expect(() => list('tensao', () => JSON.parse('{'))).toThrow(SyntaxError)
  })
})

test.each([
  [
    ['110V', '220V Bivolt'],
    ['110V', '220V'],
  ],
  [['Bateria 12V', 'Bateria 20V'], undefined],
])('the voltages %j are told apart on their buttons', (written, shown = written) => {
  const voltages = written.map((tensao, id) => ({ id, tensao }))
  expect(VoltageModel.shortenNames(voltages).map(({ tensao }) => tensao)).toEqual(shown)
})

describe('customer', () => {
  const person = { tipoPessoa: 'F', nome: 'Maria  Aparecida da Silva', ddd: '11', telefone: 987654321, cpfCnpj: '52998224725' }

  test('a person', () => {
    expect(UserModel.fromJson(person)).toMatchObject({
      firstName: 'Maria',
      phonePersonalized: '(11) 98765-4321',
      dddCellPhone: '11',
      cellPhone: '987654321',
      documentPersonalized: '529.982.247-25',
      documentNF: '',
      unreadNotifications: -1,
    })
  })

  test('a company is called by its buyer', () => {
    const company = UserModel.fromJson({ ...person, tipoPessoa: 'J', nomeComprador: 'Rui' })
    expect(company).toMatchObject({ newName: 'Rui', documentPersonalized: '' })
  })

  test('a customer without any data has empty texts', () => {
    expect(UserModel.fromJson({})).toMatchObject({
      firstName: '',
      phonePersonalized: '',
      affiliatePartnerId: '',
      mainAddress: undefined,
    })
  })

  test('the main address follows the list', () => {
    const user = UserModel.fromJson(person)
    user.addresses = [{}, { id: 2, bitPrincipal: true }].map(AddressModel.fromJson)
    expect(user.mainAddress?.id).toBe(2)
    user.addresses = []
    expect(user.mainAddress).toBeUndefined()
  })
})

test('a typed phone is cut after its area code', () => {
  expect(PhoneModel.fromText('(11) 98765-4321')).toEqual({ ddd: '11', telefone: '987654321' })
})

describe('product card', () => {
  afterEach(() => {
    Data.genericConfig.habilitaEntregaZuno = false
  })

  const stored = {
    codProduto: 7,
    produto: 'Furadeira',
    foto1: 'a.jpg',
    billetPrice: 90,
    estoque: 1,
    entregaZuno: true,
    descontoPromocao: 12.7,
  }
  const found = {
    id: '7',
    name: 'Furadeira',
    price: 90,
    oldPrice: 100,
    status: 'AVAILABLE',
    images: { default: '/a.jpg' },
    installment: { count: 10, price: 9.9 },
    skus: [{ sku: 77, sellers: [{ name: 'Oficina Sul' }] }],
    categories: [{ name: 'Ferramentas' }, { name: 'Furadeiras' }],
    details: { bitFreteGratis: [true], entregaZuno: true },
    specs: { volts: ['110V'] },
  }

  test('of the store', () => {
    const product = ProductCardModel.fromJson({ ...stored, oldPrice: '100' }, 'sector')
    expect(product).toMatchObject({
      code: 7,
      inStock: true,
      seller: 'KVO',
      discount: '12.7',
      oldPriceNumber: 100,
    })
    expect(product.image).toMatch(/\/256\/a\.jpg$/)
  })

  test('of the search service', () => {
    expect(ProductCardModel.fromJson(found, 'search')).toMatchObject({
      code: 7,
      image: '/a.jpg',
      billetPrice: 90,
      installmentPaymentQuantity: 10,
      installmentPaymentValue: 9.9,
      inStock: true,
      bitFreteGratis: true,
      idSku: '77',
      seller: 'Oficina Sul',
      categoryDescript: 'Ferramentas',
      subcategoryName: 'Furadeiras',
      sectorName: '',
      oldPriceNumber: 100,
      specs: { volts: ['110V'] },
    })
    expect(ProductCardModel.fromJson(found, 'seller').specs).toBeUndefined()
  })

  test('express delivery needs the store-wide switch', () => {
    const flags = () =>
      [ProductCardModel.fromJson(stored, 'sector'), ProductCardModel.fromJson(found, 'search')].map(p => p.expressDelivery)
    expect(flags()).toEqual([false, false])
    Data.genericConfig.habilitaEntregaZuno = true
    expect(flags()).toEqual([true, true])
  })

  test('a search product without an id is no product 1', () => {
    expect(ProductCardModel.fromJson({}, 'search')).toMatchObject({
      code: 0,
      installmentPaymentValue: 0,
      installmentPaymentQuantity: null,
    })
  })

  test.each([
    ['FRETE GRÁTIS - Sudeste', ' Sudeste'],
    ['Frete por conta da loja', ''],
    [null, ''],
  ])('free shipping %j names the region %j', (freteGratis, region) => {
    expect(ProductCardModel.of({ freteGratis }).freeShippingRegion).toBe(region)
  })

  test('prices that are no numbers count as 0', () => {
    expect(ProductCardModel.of({ discount: '5', oldPrice: 'x' }).oldPriceNumber).toBe(0)
    expect(ProductCardModel.of({ discount: '', oldPrice: '100' })).toMatchObject({ oldPriceNumber: 0 })
  })
})

test.each([
  [[], '', false],
  [['APROVADO'], 'APROVADO', false],
  [['Ativo', 'Ativo'], 'ATIVO', false],
  [['AUTORIZADO', 'CANCELADO'], 'CANCELADO', true],
  [['AUTORIZADO', 'ATIVO'], 'ATIVO', false],
  [['APROVADO', 'EM PROCESSAMENTO'], 'APROVADO,EM PROCESSAMENTO', false],
])('payments %j together are %j', (statuses, paymentStatus, hasErrorWithCreditCardPayment) => {
  const payments = statuses.map(status => ({ paymentType: 'CC', status, brand: 'Visa' }))
  const message = PayloadStatusWebSocketModel.fromJson({ data: { payments } })
  expect(message).toMatchObject({ paymentStatus, hasErrorWithCreditCardPayment })
  for (const payment of message.results.payments) expect(payment.brandIcon).toBe('visa')
})
