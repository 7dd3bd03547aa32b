import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNotifier } from '#/core/ChangeNotifier'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { createProductPage } from '#/products/controllers/product/fetchProduct'
import { getCartQuantities, loadProductPage, startVisit } from '#/products/controllers/product/fixtures'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { sandbox } from '#sandbox/index'
import { BottomBuyProductDetail } from './BottomBuyProductDetail'

const disc = 1009
const failure = '✗ Falha ao adicionar produto no carrinho'

let notices: string[]

beforeEach(() => {
  notices = startVisit()
})
afterEach(cleanup)

const Bar = ({ controller, card }: { controller: ProductDetailController; card?: ProductCardModel }) => (
  <BottomBuyProductDetail controller={useNotifier(controller)} card={card} isShown />
)

/** The first add fetches the cart's code: on a busy machine that takes a while. */
const soon = (check: () => void) => vi.waitFor(check, 5000)

const tapBuy = () => fireEvent.click(screen.getByRole('button', { name: 'Comprar' }))

test('a tap before the product is there buys it once it is, and however often it comes, once', async () => {
  const controller = createProductPage({ productId: disc })
  render(<Bar controller={controller} />)
  tapBuy()
  tapBuy()
  expect(getCartQuantities()).toEqual([])
  await soon(() => expect(getCartQuantities()).toEqual([[disc, 1]]))
  tapBuy()
  await soon(() => expect(controller.isAddingToCart).toBe(false))
  expect(getCartQuantities()).toEqual([[disc, 1]])
})

test('every tap is reported, also before the product is there and while it is on its way into the cart', async () => {
  const report = vi.spyOn(InsiderEvents, 'addProductInsiderToCart')
  const card = ProductCardModel.of({ code: disc, name: 'Disco de Corte', image: 'disco.svg', billetPrice: 5.9 })
  const controller = createProductPage({ productId: disc })
  render(<Bar controller={controller} card={card} />)
  tapBuy()
  expect(report.mock.calls).toEqual([['disco.svg', 'Disco de Corte', String(disc), 5.9]])
  await soon(() => expect(controller.product).toBeTruthy())
  report.mockClear()
  tapBuy()
  const { images, title, value } = controller.product!
  expect(report.mock.calls[0]).toEqual([images[0], title, String(disc), value])
  await soon(() => expect(getCartQuantities()).toEqual([[disc, 1]]))
})

test.each([
  ['the cart', 'checkout.sandbox'],
  ['the product', 'product.sandbox'],
])('when %s can not be reached "Comprar" says so, and the next tap tries again', async (_, service) => {
  sandbox.drop(service)
  render(<Bar controller={await loadProductPage(disc)} />)
  tapBuy()
  await soon(() => expect(notices).toEqual([failure]))
  sandbox.heal()
  await soon(() => {
    tapBuy()
    expect(getCartQuantities()).toEqual([[disc, 1]])
  })
})

test('a sold-out product is not bought by a tap that came before that was known', async () => {
  const controller = createProductPage({ productId: 1003 })
  render(<Bar controller={controller} />)
  tapBuy()
  await soon(() => expect(controller.isLoading).toBe(false))
  await soon(() => expect(screen.getByRole('button', { name: 'Comprar' }).getAttribute('aria-busy')).toBe('false'))
  expect(getCartQuantities()).toEqual([])
})
