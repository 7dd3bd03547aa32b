import { afterEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { FreightDetailModel } from './FreightDetailModel'
import { ProductDetailModel } from './ProductDetailModel'
import { ProductRatingModel } from './ProductRatingModel'
import { SimilarProductModel } from './SimilarProductModel'

const product = (json: object) => ProductDetailModel.fromJson({ id: 7, idSku: 70, ...json })

test.each<[string, number, number]>([
  ['a shelf', ProductHomeModel.fromJson({ precoBoleto: null, preco: 99.9 }).billetPrice, 99.9],
  [
    'a listing',
    ProductCardModel.fromJson({ installmentPaymentQuantity: 3, installmentPaymentValue: 33.3 }, 'sector').billetPrice,
    99.9,
  ],
  ['a similar product', SimilarProductModel.fromJson({ price: 99.9 }).value, 99.9],
])('without a price in cash the one in instalments stands there, never R$ 0,00: %s', (_, price, expected) => {
  expect(price).toBeCloseTo(expected)
})

afterEach(() => {
  Data.genericConfig.habilitaEntregaZuno = false
  vi.useRealTimers()
})

test.each([
  ['cash price', { precoBoleto: 90, preco: 99.9 }, { value: 90 }],
  ['cash price under its other key', { preco: 99.9 }, { value: 99.9 }],
  ['saving as a text', { descontoPromocaoDiferenca: '12.50' }, { priceSaved: 12.5, priceOf: 12.5 }],
  ['name for a missing technical sheet', { nome: 'Serra' }, { description: 'Serra' }],
  ['no exclusive price', {}, { ppl: { active: false, errorMessage: null } }],
  ['express delivery that the store has switched off', { entregaZuno: true }, { expressDelivery: false }],
  [
    'pictures without those that only stand for one',
    { imagens: [{ url: 'a.jpg' }, { url: '' }, { url: 'b-ilustrativa.jpg' }, { nada: 1 }, { url: 'c.jpg' }] },
    { images: ['/pictures/IMAGENS/a.jpg', '/pictures/IMAGENS/c.jpg'] },
  ],
  [
    'the longest plan without interest',
    {
      parcelas: [1, 5, 10].map(count => ({
        quantidadeParcelas: count,
        valorParcela: 100 / count,
        valorTotal: 100,
        exibirDetalhesParcela: count < 10,
      })),
    },
    { interestFreeInstallmentPaymentQuantity: 5, interestFreeInstallmentAmount: 20, interestFreeSalePrice: 100 },
  ],
  [
    'the plan of the product where no option is without interest',
    { parcelas: [{ quantidadeParcelas: 3 }], qtdeParcelas: 4, valorParcela: 25, precoVenda: 100 },
    { interestFreeInstallmentPaymentQuantity: 4, interestFreeInstallmentAmount: 25, interestFreeSalePrice: 100 },
  ],
  [
    'the successor of a product that is out of line',
    { foraDeLinha: true, foraDeLinhaSimilar: { codProduto: '8', nomeProduto: 'Nova', precoVista: 5, id: 9, nome: 'Outra' } },
    { outOfLineSimilar: { id: 8, name: 'Nova', value: 5 } },
  ],
  [
    'values of the wrong type',
    {
      nome: 5,
      estoque: 'muito',
      parcelas: {},
      descontos: 'não',
      tensao: [{ tensao: '110 V' }, { id: 8, tensao: '220 V' }],
      mktplaceIn: [],
    },
    { title: '', stock: 0, installments: [], discounts: [], voltages: [{ id: 8, tensao: '220' }], marketplace: undefined },
  ],
])('a product is read with %s', (_, json, expected) => {
  expect(product(json)).toMatchObject(expected)
})

test('a product without its own code is none', () => {
  expect(() => ProductDetailModel.fromJson({ nome: 'Serra' })).toThrow('Formato inválido de dados')
})

test('a similar product keeps an empty reference, and does without what is missing', () => {
  expect(SimilarProductModel.fromJson({ id: 'abc', reference: '', model: 'X1' })).toMatchObject({
    id: 0,
    model: '',
    image: '',
    installmentCount: 1,
    categoryName: '',
  })
})

test('a rating opens nothing but web addresses', () => {
  const links = ['https://youtu.be/1', 'javascript:alert(1)', 'intent://x'].map(
    urlVideo => ProductRatingModel.fromJson({ urlVideo }).urlVideo,
  )
  expect(links).toEqual(['https://youtu.be/1', '', ''])
})

test.each([
  [{ logradouro: 'Rua A', localidade: 'Campinas', uf: 'SP' }, 'Rua A - Campinas/SP'],
  [{ localidade: 'Campinas', uf: 'SP' }, 'Campinas/SP'],
  [{ logradouro: 'Rua A', localidade: 'Campinas' }, 'Rua A - Campinas'],
  [{ logradouro: 'Rua A' }, 'Rua A'],
  [undefined, ''],
])('an address of %o is one line', (address, line) => {
  expect(FreightDetailModel.fromJson({ address }, 1).address).toBe(line)
})

test('a freight names its days as the service wrote them, whatever hour and zone follow', () => {
  vi.useFakeTimers({ now: new Date('2026-07-01T10:00-03:00') })
  const freight = FreightDetailModel.fromJson(
    {
      freight: '15.9',
      minDeliveryDate: '2026-07-20T00:00:00.000Z',
      maxDeliveryDate: '2026-07-22T00:00:00.000Z',
      actualDate: 'ontem',
      zunousDeliveryOption: { maxDeliveryDate: '2026-07-02T00:00:00.000Z', cutoffTime: '14:00' },
    },
    2,
  )
  const { shippingMessage: express, cutoffTimeDateTime } = freight.zunousDeliveryOption!
  expect(freight).toMatchObject({ freightValue: 15.9, quantity: 2, actualDateTime: new Date() })
  expect(`${freight.shippingMessage?.deliveryForecast} ${freight.shippingMessage?.deliveryDate}`).toBe(
    'Chegará entre 20 e 22 de julho',
  )
  expect(`${express.deliveryForecast} ${express.deliveryDate}`).toBe('Chegará amanhã')
  expect(cutoffTimeDateTime).toEqual(new Date('2026-07-01T14:00-03:00'))
  expect(FreightDetailModel.fromJson({}, 1)).toMatchObject({
    freightValue: 0,
    shippingMessage: undefined,
    establishmentsPickup: [],
  })
})
