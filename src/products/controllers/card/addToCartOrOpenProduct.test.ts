/*
 * Makes the lazy import of the cart module fail, and checks that the tap then resolves to `false`
 * with one notice instead of rejecting.
 */
import { expect, test, vi } from 'vitest'
import { ProductCardModel } from '#/core/models/ProductCardModel'
import { resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import { addToCartOrOpenProduct } from './addToCartOrOpenProduct'

// The factory runs at the first import, which happens during the tap.
vi.mock('#/products/controllers/product/fetchAndAddToCart', () => {
  throw new Error('The server no longer has this file')
})

test('if a release has replaced the code for the cart, the customer can reload the app', async () => {
  const notices = resetAppAndCollectNotices()
  expect(await addToCartOrOpenProduct(ProductCardModel.create({ code: 1015 }))).toBe(false)
  expect(notices).toEqual(['✗ Não foi possível continuar'])
})
