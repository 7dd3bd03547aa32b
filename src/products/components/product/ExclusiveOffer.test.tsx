/*
 * Tests that a price offer ends when the service says so and not when the phone's clock does. Each
 * case first lets the end time pass while the service still sends the offer, and then lets the
 * service drop it.
 */
import { act, cleanup, render, screen } from '@testing-library/preact'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { useNotifier } from '#/core/ChangeNotifier'
import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { loadProductPage, resetAppAndCollectNotices } from '#/products/controllers/product/fixtures'
import type { ProductDetailController } from '#/products/controllers/product/ProductDetailController'
import { findProduct } from '#sandbox/catalogue'
import { sandbox } from '#sandbox/index'
import { ExclusiveOffer } from './ExclusiveOffer'

let notices: string[]

beforeEach(() => {
  notices = resetAppAndCollectNotices()
})
// Restores the real clock, so that the fake date of 2030 doesn't reach the next test.
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const Offer = ({ controller }: { controller: ProductDetailController }) => <ExclusiveOffer controller={useNotifier(controller)} />

test.each([
  ['an outlet offer', 1013, 'OUTLET30', '10:00:02', /Termina em/],
  ['an outlet offer that had ended before', 1013, 'OUTLET30', '09:59:59', undefined],
  ['an exclusive price', 1011, 'TORVALE15', '10:00:02', /Preço exclusivo/],
])('%s stays until the service ends it, even if its time is up on this phone', async (_, code, pplCode, time, text) => {
  const { exclusivePrice, cashPrice } = findProduct(code)!
  // the service's clock is slow, so it still sends the offer as active
  const { json } = await get(Environment.urlProduct, `/produto/${code}`, { query: { ppl: pplCode } })
  // `results` is part of `json`, so the new end time below also changes the answer that the
  // sandbox is told to send.
  const { results } = json as { results: { precoPorLink: { validade: string } } }
  results.precoPorLink.validade = `01/01/2030 ${time}`
  sandbox.answer(`ppl=${pplCode}`, 200, json)
  // The clock starts at 10:00:00, so an offer until 10:00:02 has two seconds left and one until
  // 09:59:59 is already over. `shouldAdvanceTime` keeps the fake clock running by itself, so waits
  // inside the page loading can finish.
  vi.useFakeTimers({ now: new Date('2030-01-01T10:00:00-03:00'), shouldAdvanceTime: true })

  const page = await loadProductPage(0, { pplCode })
  render(<Offer controller={page} />)
  if (text) screen.getByText(text)
  // Nine seconds go well past the end. The countdown is gone, but the code and the exclusive price
  // must remain.
  await act(async () => void (await vi.advanceTimersByTimeAsync(9000)))
  expect(screen.queryByText(/Termina em/)).toBeNull()
  expect(page).toMatchObject({ pplCode, product: { value: exclusivePrice!.cashPrice }, outletExpired: false })

  // Takes back the prepared answer. Within the next nine seconds the page must drop the code and
  // return to the regular price with a single notice; only the outlet product is also marked as
  // expired.
  sandbox.heal()
  await act(async () => void (await vi.advanceTimersByTimeAsync(9000)))
  expect(page).toMatchObject({ pplCode: null, product: { value: cashPrice }, outletExpired: code === 1013 })
  expect(notices).toEqual(['✗ Este preço exclusivo não está mais disponível.'])
})
