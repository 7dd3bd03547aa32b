/*
 * Tests the product card as a customer uses it: the card is rendered, its buttons are clicked, and
 * the sandbox answers the cart requests. The results are read from the screen, the cart, the page
 * stack and the collected notices. The first tests cover adding and opening a product; the later
 * ones check which texts the card shows for which data and list.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { From } from '#/core/models/From'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { getCartQuantities, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { push, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { ChooseGenericCard } from './ChooseGenericCard'
// Import these in advance: on a busy machine, loading them would take longer than a test waits.
import '#/checkout/controllers/operations/lines'
import '#/products/controllers/product/fetchAndAddToCart'

const hammer = 1015

let notices: string[]

// Each test starts with a reset app and its own list of notices, so neither cart contents nor
// messages carry over.
beforeEach(() => {
  notices = resetAppAndCollectNotices()
})
afterEach(cleanup)

/**
 * `fields` is spread last and so overrides the defaults. The default list is "search", because the
 * card has its add button there.
 */
function renderCard(fields: Parameters<typeof ProductCardModel.create>[0], from: From = 'search') {
  const product = ProductCardModel.create({
    code: hammer,
    name: 'Martelo',
    image: '/martelo.svg',
    inStock: true,
    billetPrice: 1023.9,
    ...fields,
  })
  const { container } = render(<ChooseGenericCard product={product} from={from} />)
  return { product, container }
}

const addButton = () => screen.getByRole('button', { name: 'Adicionar ao carrinho' })
const add = () => fireEvent.click(addButton())
/**
 * `queryByText` returns null if there is no match, where `getByRole` above would throw, so this
 * also serves to check that the confirmation is absent.
 */
const confirmation = () => screen.queryByText('Adicionado ao carrinho')

test('a double tap adds one unit to the cart, and the confirmation closes by itself', async () => {
  renderCard({})
  add()
  // The second tap comes while the first is still being processed, and must not add another unit.
  add()
  await vi.waitFor(() => expect(confirmation()).toBeTruthy())
  expect(getCartQuantities()).toEqual([[hammer, 1]])
  // The limit of 2500 ms replaces the default of 1000 ms, to give the confirmation time to close.
  await vi.waitFor(() => expect(confirmation()).toBeNull(), 2500)
})

test('if the cart refuses the product, no confirmation appears, and the next tap tries again', async () => {
  renderCard({})
  sandbox.answer('/carrinho/produto', 500)
  add()
  await vi.waitFor(() => expect(notices).toEqual(['✗ Falha ao adicionar produto no carrinho']))
  expect(confirmation()).toBeNull()
  sandbox.heal()
  // The button must have finished its first run, or this tap would be ignored like the second one
  // of a double tap.
  await vi.waitFor(() => expect(addButton().getAttribute('aria-busy')).toBe('false'))
  add()
  await vi.waitFor(() => expect(confirmation()).toBeTruthy())
})

// The two cases cover the two conditions for the confirmation: `push` changes the top page while
// the card stays mounted, and `cleanup` unmounts the card while the page stays the same.
test.each([
  ['opens another page', () => void push('CartPage')],
  ['loads another list', cleanup],
])('a customer who %s meanwhile gets a notice instead of the confirmation over the screen', async (_, leave) => {
  renderCard({})
  // Holds the answer back for 50 ms, so that `leave` runs while the product is still being added.
  sandbox.delay('/carrinho/produto', 50)
  add()
  leave()
  await vi.waitFor(() => expect(notices).toEqual(['✓ Adicionado ao carrinho']))
  expect(confirmation()).toBeNull()
})

test('a tap opens the product with the data of the card; a product without a code can be neither opened nor bought', () => {
  // With two voltages to choose from, the add button can't decide for the customer, so it opens
  // the product page and asks for a choice.
  const { product } = renderCard({ name: 'Furadeira', specs: { volts: ['110', '220'] } })
  add()
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: hammer }, memoryOnly: { card: product } })
  expect(notices).toEqual(['✓ Escolha a tensão e toque em Comprar'])
  cleanup()
  // `toBe` compares identity below, so even a second page for the same product would fail the
  // test.
  const productPage = stack.top
  renderCard({ code: 0 })
  add()
  fireEvent.click(screen.getByRole('button', { name: 'Martelo' }))
  expect(stack.top).toBe(productPage)
})

/**
 * 10 x 102.39 is 1023.90, the cash price from `renderCard`, while `preco` is higher. With `isPma`
 * set, the card leaves out that separate total.
 */
const showcase = { installmentValue: 102.39, installmentPaymentQuantity: 10, preco: 1100, isPma: false }

// Each row has a description, the list, the fields and the expected text. `textContent` joins
// neighbouring elements without spaces: "1.200,505%" is the price 1.200,50 followed by 5%. Where a
// row expects "Martelo" directly before or after another text, it proves that nothing stands
// between them. The rows with 5 and 4.9 enclose the limit for showing a discount.
test.each<[string, From, Parameters<typeof ProductCardModel.create>[0], string]>([
  [
    'the former price if the discount is large enough',
    'subcategory',
    { oldPrice: '1200.5', discount: '5' },
    'DE: R$ 1.200,505%R$ 1.023,90',
  ],
  ['a discount as the service writes it', 'subcategory', { oldPrice: '1200.5', discount: '12.7' }, '12.7%R$ 1.023,90'],
  ['no former price for a small discount', 'subcategory', { oldPrice: '1200.5', discount: '4.9' }, 'MarteloR$ 1.023,90'],
  ['no former price if it is not a number', 'subcategory', { oldPrice: 'x', discount: '12.7' }, 'MarteloR$ 1.023,90'],
  ['instalments', 'subcategory', { installmentPaymentQuantity: 3, installmentPaymentValue: 350 }, '3 x R$ 350,00 no cartão'],
  ['a short region', 'subcategory', { freteGratis: 'FRETE GRÁTIS - Sul e Sudeste' }, 'FRETE GRÁTISSUL E SUDESTEMartelo'],
  [
    'no region that is too long for the strip',
    'subcategory',
    { freteGratis: 'FRETE GRÁTIS - Sul, Sudeste e Bahia' },
    'FRETE GRÁTISMartelo',
  ],
  ['no region if the text has none', 'subcategory', { freteGratis: 'Frete por nossa conta' }, 'FRETE GRÁTISMartelo'],
  ['a shelf', 'seeMore', showcase, 'à vista no Pix ou no Boletoou R$ 1.100,00 em 10x de R$ 102,39 sem juros no cartão'],
  [
    'a shelf, one instalment',
    'seeMore',
    { ...showcase, installmentPaymentQuantity: 1 },
    'Boletoou R$ 102,39 sem juros no cartão',
  ],
  ['a shelf, same price', 'seeMore', { ...showcase, isPma: true }, '1.023,90à vista ou em 10x de R$ 102,39 sem juros no cartão'],
])('the card shows %s', (_, from, fields, text) => {
  expect(renderCard(fields, from).container.textContent).toContain(text)
})

test('without a region, no empty text covers "FRETE GRÁTIS"', () => {
  renderCard({ freteGratis: 'Frete por nossa conta' })
  // An empty element would leave no trace in `textContent`, so this looks for the element itself.
  expect(screen.getByText('FRETE GRÁTIS').nextElementSibling).toBeNull()
})

test('a sold-out product shows that it is sold out instead of its offers', () => {
  // `toBe` compares the whole text, so any strip, button or delivery label would fail the test,
  // although the fields ask for them.
  const { container } = renderCard({ inStock: false, bitFreteGratis: true, expressDelivery: true })
  expect(container.textContent).toBe('MarteloR$ 1.023,90Ops, já vendemos o estoque')
})
