import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNotifier } from '#/core/ChangeNotifier'
import { newVisit, openProduct } from '#/products/controllers/product/forTests'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { ExclusiveOffer } from './ExclusiveOffer'

beforeEach(() => void newVisit())
afterEach(cleanup)

const Offer = ({ controller }: { controller: ProductDetailController }) => <ExclusiveOffer controller={useNotifier(controller)} />

test.each([
  ['ends while it is looked at', '10:00:02', true],
  ['had ended before', '09:59:59', false],
])('an outlet offer that %s goes, and the product is priced anew, once', async (_, time, isShown) => {
  const controller = await openProduct(1013, { pplCode: 'OUTLET30' })
  const fetchProduct = vi.spyOn(controller, 'fetchProduct')
  vi.useFakeTimers({ now: new Date(2030, 0, 1, 10), shouldAdvanceTime: true })
  controller.product!.ppl.validity = `01/01/2030 ${time}`
  render(<Offer controller={controller} />)
  expect(!!screen.queryByText(/Termina em/)).toBe(isShown)
  await act(async () => void (await vi.advanceTimersByTimeAsync(3000)))
  expect(screen.queryByText(/Termina em/)).toBeNull()
  expect(controller.outletExpired).toBe(true)
  expect(fetchProduct).toHaveBeenCalledTimes(1)
  vi.useRealTimers()
})
