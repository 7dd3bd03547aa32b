import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNotifier } from '#/core/ChangeNotifier'
import { newVisit, openProduct } from '#/products/controllers/product/forTests'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { ExclusiveOffer, remaining } from './ExclusiveOffer'

beforeEach(() => void newVisit())
afterEach(cleanup)

const Offer = ({ controller }: { controller: ProductDetailController }) => <ExclusiveOffer controller={useNotifier(controller)} />

test('an outlet offer ends once: its strip goes and the product is priced anew', async () => {
  const controller = await openProduct(1013, { pplCode: 'OUTLET30' })
  const fetchProduct = vi.spyOn(controller, 'fetchProduct')
  controller.product!.ppl.validity = '01/01/2020 10:00:00'
  render(<Offer controller={controller} />)
  expect(screen.getByText(/Termina em/)).toBeTruthy()
  await vi.waitFor(() => expect(screen.queryByText(/Termina em/)).toBeNull(), 2000)
  expect(controller.outletExpired).toBe(true)
  await vi.waitFor(() => expect(controller.isLoading).toBe(false))
  expect(fetchProduct).toHaveBeenCalledTimes(1)
})

test.each([
  [27 * 3600, '1 dia'],
  [49 * 3600, '2 dias'],
  [5 * 3600 + 3 * 60 + 9, '05:03:09'],
])('%i seconds left read as %s', (seconds, text) => {
  expect(remaining(seconds)).toBe(text)
})
