/*
 * Feeds small pieces of service JSON to the product, listing, rating and freight models and
 * compares the fields that pages show. Most cases sit in tables, where a row holds a title, the
 * input and the expected result. The inputs are often incomplete or of the wrong type, because the
 * models must turn them into defaults instead of passing them on. Two things outlive a single
 * test, the store's configuration in `Data` and the clock, so both are put back after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { Data } from '#/appConfig/Data'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { ProductHomeModel } from '#/home/models/ProductHomeModel'
import { FreightDetailModel } from './FreightDetailModel'
import { ProductDetailModel } from './ProductDetailModel'
import { ProductRatingModel } from './ProductRatingModel'
import { SimilarProductModel } from './SimilarProductModel'

/**
 * Supplies the ids, since a product without an `id` throws. `json` is spread last, so a case could
 * replace them.
 */
const product = (json: object) => ProductDetailModel.fromJson({ id: 7, idSku: 70, ...json })

// These models are built while the table is created, before any hook or test runs. The listing has
// no total of its own here: 3 instalments of 33.3 give 99.9.
test.each<[string, number, number]>([
  ['a product on a shelf', ProductHomeModel.fromJson({ precoBoleto: null, preco: 99.9 }).billetPrice, 99.9],
  [
    'a product in a listing',
    ProductCardModel.fromJson({ installmentPaymentQuantity: 3, installmentPaymentValue: 33.3 }, 'sector').billetPrice,
    99.9,
  ],
  ['a similar product', SimilarProductModel.fromJson({ price: 99.9 }).value, 99.9],
])('%s shows its price in instalments if it has no cash price, never R$ 0,00', (_, price, expected) => {
  // The price may be a floating-point product, so an exact comparison could fail on the last
  // digits.
  expect(price).toBeCloseTo(expected)
})

afterEach(() => {
  // The case with `entregaZuno: true` expects no express delivery, which holds only while this
  // shared flag is off.
  Data.genericConfig.habilitaEntregaZuno = false
  // Without this, later tests would still run on the frozen day of the freight test.
  vi.useRealTimers()
})

// In the plan case, 10 instalments is longer but has `exibirDetalhesParcela: false`, so 5 × 20 is
// chosen. In the last case, the voltage without an id is dropped and "220 V" loses its unit.
test.each([
  ['cash price', { precoBoleto: 90, preco: 99.9 }, { value: 90 }],
  ['cash price under its other key', { preco: 99.9 }, { value: 99.9 }],
  ['saving as a text', { descontoPromocaoDiferenca: '12.50' }, { priceSaved: 12.5, priceOf: 12.5 }],
  ['name as the description, if there is no technical sheet', { nome: 'Serra' }, { description: 'Serra' }],
  ['no exclusive price', {}, { ppl: { active: false, errorMessage: null } }],
  ['express delivery that the store has switched off', { entregaZuno: true }, { expressDelivery: false }],
  [
    'pictures, except empty entries and placeholders',
    { imagens: [{ url: 'a.jpg' }, { url: '' }, { url: 'b-ilustrativa.jpg' }, { nada: 1 }, { url: 'c.jpg' }] },
    { images: ['/pictures/IMAGENS/a.jpg', '/pictures/IMAGENS/c.jpg'] },
  ],
  [
    'the longest interest-free plan',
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
    'its own instalment plan, if no plan is interest-free',
    { parcelas: [{ quantidadeParcelas: 3 }], qtdeParcelas: 4, valorParcela: 25, precoVenda: 100 },
    { interestFreeInstallmentPaymentQuantity: 4, interestFreeInstallmentAmount: 25, interestFreeSalePrice: 100 },
  ],
  [
    'the replacement, if the product is discontinued',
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
  // `toMatchObject` ignores fields that a case doesn't name, so a row lists just what it is about.
  expect(product(json)).toMatchObject(expected)
})

test('a product without an id is invalid', () => {
  expect(() => ProductDetailModel.fromJson({ nome: 'Serra' })).toThrow('Formato inválido de dados')
})

test('a similar product keeps an empty reference, and has defaults for missing fields', () => {
  // The empty `reference` wins over `model`, so the result is '' and not "X1". An unreadable id
  // becomes 0 here, whereas `ProductDetailModel` throws without one.
  expect(SimilarProductModel.fromJson({ id: 'abc', reference: '', model: 'X1' })).toMatchObject({
    id: 0,
    model: '',
    image: '',
    installmentCount: 1,
    categoryName: '',
  })
})

test('a rating drops links that lead to no web page', () => {
  const links = ['https://youtu.be/1', 'javascript:alert(1)', 'intent://x'].map(
    urlVideo => ProductRatingModel.fromJson({ urlVideo }).urlVideo,
  )
  // A refused link becomes an empty text.
  expect(links).toEqual(['https://youtu.be/1', '', ''])
})

// A separator appears only between two parts that exist: no " - " without a street, no "/" without
// a state.
test.each([
  [{ logradouro: 'Rua A', localidade: 'Campinas', uf: 'SP' }, 'Rua A - Campinas/SP'],
  [{ localidade: 'Campinas', uf: 'SP' }, 'Campinas/SP'],
  [{ logradouro: 'Rua A', localidade: 'Campinas' }, 'Rua A - Campinas'],
  [{ logradouro: 'Rua A' }, 'Rua A'],
  [undefined, ''],
])('the address %o becomes one line', (address, line) => {
  expect(FreightDetailModel.fromJson({ address }, 1).address).toBe(line)
})

test('the delivery dates are the days that the service writes, whatever hour and time zone follow', () => {
  // Must come before the model is built. "Chegará amanhã" depends on today being 1 July, and the
  // unreadable `actualDate` falls back to the current time, which equals `new Date()` below only
  // because the clock stands still.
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
  // Midnight UTC on 20 July is still 19 July at 21:00 in UTC-3, so converting the time zone would
  // announce each day too early.
  expect(`${freight.shippingMessage?.deliveryForecast} ${freight.shippingMessage?.deliveryDate}`).toBe(
    'Chegará entre 20 e 22 de julho',
  )
  expect(`${express.deliveryForecast} ${express.deliveryDate}`).toBe('Chegará amanhã')
  // The cutoff is 14:00 today, 1 July, although the delivery itself is on 2 July.
  expect(cutoffTimeDateTime).toEqual(new Date('2026-07-01T14:00-03:00'))
  expect(FreightDetailModel.fromJson({}, 1)).toMatchObject({
    freightValue: 0,
    shippingMessage: undefined,
    establishmentsPickup: [],
  })
})
