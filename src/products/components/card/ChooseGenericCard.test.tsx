import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { From } from '#/core/models/From'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { getCartQuantities, startVisit } from '#/products/controllers/product/fixtures'
import { push, stack } from '#/routes/stack'
import { sandbox } from '#sandbox/index'
import { ChooseGenericCard } from './ChooseGenericCard'
// fetched ahead: a busy machine would need longer for them than a test waits
import '#/checkout/controllers/operations/lines'
import '#/products/controllers/product/fetchAndAddToCart'

const hammer = 1015

let notices: string[]

beforeEach(() => {
  notices = startVisit()
})
afterEach(cleanup)

function show(known: Parameters<typeof ProductCardModel.of>[0], from: From = 'search') {
  const product = ProductCardModel.of({
    code: hammer,
    name: 'Martelo',
    image: '/martelo.svg',
    inStock: true,
    billetPrice: 1023.9,
    ...known,
  })
  const { container } = render(<ChooseGenericCard product={product} from={from} />)
  return { product, container }
}

const addButton = () => screen.getByRole('button', { name: 'Adicionar ao carrinho' })
const add = () => fireEvent.click(addButton())
const confirmation = () => screen.queryByText('Adicionado ao carrinho')

test('a double tap puts one unit into the cart; the confirmation goes by itself', async () => {
  show({})
  add()
  add()
  await vi.waitFor(() => expect(confirmation()).toBeTruthy())
  expect(getCartQuantities()).toEqual([[hammer, 1]])
  await vi.waitFor(() => expect(confirmation()).toBeNull(), 2500)
})

test('nothing is confirmed that the cart refuses, and the next tap may try again', async () => {
  show({})
  sandbox.answer('/carrinho/produto', 500)
  add()
  await vi.waitFor(() => expect(notices).toEqual(['✗ Falha ao adicionar produto no carrinho']))
  expect(confirmation()).toBeNull()
  sandbox.heal()
  await vi.waitFor(() => expect(addButton().getAttribute('aria-busy')).toBe('false'))
  add()
  await vi.waitFor(() => expect(confirmation()).toBeTruthy())
})

test.each([
  ['has left the list', () => void push('CartPage')],
  ['has asked for another list', cleanup],
])('who %s meanwhile is told all the same, and not held up', async (_, leave) => {
  show({})
  sandbox.delay('/carrinho/produto', 50)
  add()
  leave()
  await vi.waitFor(() => expect(notices).toEqual(['✓ Adicionado ao carrinho']))
  expect(confirmation()).toBeNull()
})

test('the product opens with what the card knows of it; one without a code neither opens nor is bought', () => {
  const { product } = show({ name: 'Furadeira', specs: { volts: ['110', '220'] } })
  add()
  expect(stack.top).toMatchObject({ name: 'ProductDetailPage', params: { productId: hammer }, memoryOnly: { card: product } })
  expect(notices).toEqual(['✓ Escolha a tensão e toque em Comprar'])
  cleanup()
  const opened = stack.top
  show({ code: 0 })
  add()
  fireEvent.click(screen.getByRole('button', { name: 'Martelo' }))
  expect(stack.top).toBe(opened)
})

const showcase = { installmentValue: 102.39, installmentPaymentQuantity: 10, preco: 1100, isPma: false }

test.each<[string, From, Parameters<typeof ProductCardModel.of>[0], string]>([
  [
    'the former price of a discount worth it',
    'subcategory',
    { oldPrice: '1200.5', discount: '5' },
    'DE: R$ 1.200,505%R$ 1.023,90',
  ],
  ['a discount as the service writes it', 'subcategory', { oldPrice: '1200.5', discount: '12.7' }, '12.7%R$ 1.023,90'],
  ['no former price for a small discount', 'subcategory', { oldPrice: '1200.5', discount: '4.9' }, 'MarteloR$ 1.023,90'],
  ['no former price that is no number', 'subcategory', { oldPrice: 'x', discount: '12.7' }, 'MarteloR$ 1.023,90'],
  ['instalments', 'subcategory', { installmentPaymentQuantity: 3, installmentPaymentValue: 350 }, '3 x R$ 350,00 no cartão'],
  ['a short region', 'subcategory', { freteGratis: 'FRETE GRÁTIS - Sul e Sudeste' }, 'FRETE GRÁTISSUL E SUDESTEMartelo'],
  [
    'no region too long for the strip',
    'subcategory',
    { freteGratis: 'FRETE GRÁTIS - Sul, Sudeste e Bahia' },
    'FRETE GRÁTISMartelo',
  ],
  ['no region where none is marked', 'subcategory', { freteGratis: 'Frete por nossa conta' }, 'FRETE GRÁTISMartelo'],
  ['a shelf', 'seeMore', showcase, 'à vista no Pix ou no Boletoou R$ 1.100,00 em 10x de R$ 102,39 sem juros no cartão'],
  [
    'a shelf, one instalment',
    'seeMore',
    { ...showcase, installmentPaymentQuantity: 1 },
    'Boletoou R$ 102,39 sem juros no cartão',
  ],
  ['a shelf, same price', 'seeMore', { ...showcase, isPma: true }, '1.023,90à vista ou em 10x de R$ 102,39 sem juros no cartão'],
])('the card shows %s', (_, from, known, text) => {
  expect(show(known, from).container.textContent).toContain(text)
})

test('a sold-out product says so in place of every offer', () => {
  const { container } = show({ inStock: false, bitFreteGratis: true, expressDelivery: true })
  expect(container.textContent).toBe('MarteloR$ 1.023,90Ops, já vendemos o estoque')
})
