/*
 * Checks the exact price lines for a loaded product and for the card shown before it. Each product
 * case lays a few changes over a common set of plain prices, renders the component and compares
 * the text of its lines. Because whole lists are compared, a line that should be absent fails a
 * case just as a wrong one does.
 */
import { cleanup, render } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { MarketplaceModel } from '#/core/models/MarketplaceModel'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { PplModel } from '#/products/models/PplModel'
import type { ProductDetailModel } from '#/products/models/ProductDetailModel'
import { CardPrice, PriceProduct } from './PriceProduct'

beforeEach(() => void resetAppAndCollectNotices())
afterEach(cleanup)

/**
 * Has no discount, so each case names only what it changes. It sets neither seller, outlet offer
 * nor stock: for these the cases rely on product 1010 being in stock, without another seller or an
 * active outlet offer.
 */
const plain: Partial<ProductDetailModel> = {
  value: 1234.5,
  listPrice: 1500,
  showPriceOf: false,
  discountPromotion: 0,
  priceSaved: 0,
  percentage: 0,
  isPma: false,
  interestFreeSalePrice: 1300,
  interestFreeInstallmentPaymentQuantity: 10,
  interestFreeInstallmentAmount: 130,
}
const cash = 'R$ 1.234,50'
const inInstalments = 'ou R$ 1.300,00 em até 10x de R$ 130,00 sem juros'
const seller = MarketplaceModel.fromJson({ companyName: 'Oficina Sul' })
/**
 * The 1400 differs from the list price of 1500, so the outlet case shows which of the two was
 * crossed out.
 */
const outlet = PplModel.fromJson({ ativo: true, bitOutlet: true, precoSite: 1400 })
/**
 * The cast allows a plan with nothing but its interest rate, the one field of a plan that the
 * price lines read.
 */
const withInterest = (rate: number) => [{ porcentagemJurosParcela: rate }] as ProductDetailModel['installments']

// Each string is the text of one line without the gaps that the styles add, hence "1.500,0012%".
// Percentages are cut, not rounded: 12.7 gives 12% and 7.5 gives 7%.
test.each<[string, Partial<ProductDetailModel>, string[]]>([
  ['no discount', {}, [cash, inInstalments]],
  ['a discount too small to mention', { discountPromotion: 4.9, priceSaved: 60 }, [cash, inInstalments]],
  [
    'a discount',
    { showPriceOf: true, discountPromotion: 12.7, priceSaved: 180 },
    ['DE: R$ 1.500,0012%economize R$ 180,00', cash, inInstalments],
  ],
  ['a discount without an amount', { discountPromotion: 12.7 }, [cash, inInstalments]],
  ['the list price', { showPriceOf: true }, ['DE: R$ 1.500,00', cash, inInstalments]],
  ['an outlet offer', { ppl: outlet, discountPromotion: 12, priceSaved: 180 }, ['DE: R$ 1.400,00', cash, inInstalments]],
  ['a discount for cash', { percentage: 7.5 }, [cash, 'já com 7% de desconto à vista no boleto ou pix', inInstalments]],
  [
    'the longest instalment plan has interest',
    { installments: withInterest(1.99) },
    [cash, inInstalments.replace(' sem juros', '')],
  ],
  ['no instalment plan', { installments: [] }, [cash, inInstalments.replace(' sem juros', '')]],
  ['another seller', { marketplace: seller }, [cash, 'à vista no boleto ou em até', '10x de R$ 130,00 sem juros']],
  [
    'the cash price in instalments',
    { isPma: true },
    [cash, 'à vista no boleto, pix, ou em até', '10x de R$ 130,00 sem juros', 'Preço à vista em 10x sem juros'],
  ],
  ['sold out', { stock: 0, percentage: 7, isPma: true, discountPromotion: 12, priceSaved: 180 }, [cash]],
  ['out of line', { stock: 0, outOfLine: true, showPriceOf: true }, []],
])('the price lines of a product: %s', async (_, changes, lines) => {
  const controller = await loadProductPage(1010)
  // Later objects win: first a plan without interest, then the plain prices, then the changes of
  // the case. So a case can replace the plan, even with an empty list.
  const product = Object.assign(controller.product!, { installments: withInterest(0) }, plain, changes)
  const { container } = render(<PriceProduct controller={controller} product={product} />)
  expect(linesOf(container)).toEqual(lines)
})

test.each<[string, Partial<ProductCardModel>, string[]]>([
  ['reduced', {}, ['DE: R$ 1.500,0017%economize R$ 265,50', cash]],
  ['reduced by little', { discount: '4' }, [cash]],
  ['at its full price', { discount: '', oldPrice: '' }, [cash]],
  ['sold out', { inStock: false }, [cash]],
])('the card of a product that is %s shows the same price lines as the product', (_, changes, lines) => {
  // The saving is worked out from the two prices, 1500 − 1234.50 = 265.50, while the 17% is the
  // card's own text.
  const reduced = { inStock: true, billetPrice: 1234.5, oldPrice: '1500', discount: '17' }
  const { container } = render(<CardPrice card={ProductCardModel.create({ ...reduced, ...changes })} />)
  expect(linesOf(container)).toEqual(lines)
})

/**
 * Takes only the direct children of the outer element, so spans nested in a line don't count as
 * lines of their own.
 */
const linesOf = (container: Element) => [...container.firstElementChild!.children].map(line => line.textContent)
