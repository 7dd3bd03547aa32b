/*
 * Tests the bottom bar's button "Comprar" against the sandbox services, from the tap to the
 * contents of the cart. The cases cover taps before the product is loaded, taps while it is being
 * added, a service that can't be reached and a sold-out product. Each test starts from a reset app
 * and reads the cart as pairs of product code and quantity.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNotifier } from '#/core/ChangeNotifier'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { InsiderEvents } from '#/platform/InsiderEvents'
import { createControllerAndLoadProduct } from '#/products/controllers/product/fetchProduct'
import { getCartQuantities, loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { sandbox } from '#sandbox/index'
import { BottomBuyProductDetail } from './BottomBuyProductDetail'
// Import the cart's code in advance: on a busy machine, loading it would take longer than a test waits.
import '#/checkout/controllers/operations/lines'

const disc = 1009
const failure = '✗ Falha ao adicionar produto no carrinho'

let notices: string[]

beforeEach(() => {
  notices = resetAppAndCollectNotices()
})
// Removes the rendered bar, so that `getByRole` finds only one button "Comprar" in the next test.
afterEach(cleanup)

/**
 * `useNotifier` subscribes the bar to the controller. Without it, the bar would keep the state of
 * its first render, and changes such as the loaded product or the busy button wouldn't show.
 */
const Bar = ({ controller, card }: { controller: ProductDetailController; card?: ProductCardModel }) => (
  <BottomBuyProductDetail controller={useNotifier(controller)} card={card} isShown />
)

const tapBuy = () => fireEvent.click(screen.getByRole('button', { name: 'Comprar' }))

test('two taps before the product is loaded buy one unit as soon as it is loaded', async () => {
  const controller = createControllerAndLoadProduct({ productId: disc })
  render(<Bar controller={controller} />)
  tapBuy()
  tapBuy()
  // Nothing may reach the cart yet: both taps wait for the product and must end up as one
  // purchase.
  expect(getCartQuantities()).toEqual([])
  await vi.waitFor(() => expect(getCartQuantities()).toEqual([[disc, 1]]))
  // This tap comes right after the unit has reached the cart. The quantity must still be 1 once
  // the controller has finished adding.
  tapBuy()
  await vi.waitFor(() => expect(controller.isAddingToCart).toBe(false))
  expect(getCartQuantities()).toEqual([[disc, 1]])
})

test('analytics gets every tap, also before the product is loaded and while it is being added to the cart', async () => {
  const report = vi.spyOn(InsiderEvents, 'addProductInsiderToCart')
  const card = ProductCardModel.create({ code: disc, name: 'Disco de Corte', image: 'disco.svg', billetPrice: 5.9 })
  const controller = createControllerAndLoadProduct({ productId: disc })
  render(<Bar controller={controller} card={card} />)
  tapBuy()
  // Before the product is loaded, the report is built from the tapped card. It must be sent at the
  // tap itself, so there is no wait here.
  expect(report.mock.calls).toEqual([['disco.svg', 'Disco de Corte', String(disc), 5.9]])
  await vi.waitFor(() => expect(controller.product).toBeTruthy())
  // Forgets the first report, so that `calls[0]` below is the tap made after loading, which takes
  // its values from the product.
  report.mockClear()
  tapBuy()
  const { images, title, value } = controller.product!
  expect(report.mock.calls[0]).toEqual([images[0], title, String(disc), value])
  await vi.waitFor(() => expect(getCartQuantities()).toEqual([[disc, 1]]))
})

test.each([
  ['the cart', 'checkout.sandbox'],
  ['the product', 'product.sandbox'],
])('if %s can not be reached, "Comprar" shows a failure, and the next tap tries again', async (_, service) => {
  sandbox.drop(service)
  render(<Bar controller={await loadProductPage(disc)} />)
  tapBuy()
  await vi.waitFor(() => expect(notices).toEqual([failure]))
  sandbox.heal()
  // The tap is repeated on each attempt until the cart holds the unit. The exact quantity 1 also
  // shows that the failed tap left nothing behind and that the repeated taps don't add up.
  await vi.waitFor(() => {
    tapBuy()
    expect(getCartQuantities()).toEqual([[disc, 1]])
  })
})

test('a tap before the product is loaded does not buy it if it turns out to be sold out', async () => {
  const controller = createControllerAndLoadProduct({ productId: 1003 })
  render(<Bar controller={controller} />)
  tapBuy()
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  // Loading has ended, but the early tap may still be in progress. Only when the button is no
  // longer busy does an empty cart prove that the tap bought nothing.
  await vi.waitFor(() => expect(screen.getByRole('button', { name: 'Comprar' }).getAttribute('aria-busy')).toBe('false'))
  expect(getCartQuantities()).toEqual([])
})
