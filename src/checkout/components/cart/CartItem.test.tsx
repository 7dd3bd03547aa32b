/*
 * Checks that `CartItem` shows the label for an exclusive price only while that price applies.
 * Each row of the table builds an item through `fromJson`, so the model's reading of the service
 * fields is tested together with the component.
 */
import { cleanup, render, screen } from '@testing-library/preact'
import { afterEach, expect, test } from 'vitest'
import type { CartController } from '#/checkout/controllers/cart/CartController'
import { ItensProductResumeOrderModel } from '#/checkout/models/ItensProductResumeOrderModel'
import { CartItem } from './CartItem'

// Removes the rendered product, otherwise the next row could find the label left by the previous
// one.
afterEach(cleanup)

/**
 * An offer that applies; several rows spread it and override one field to end it.
 */
const exclusive = { precoPorLink: true, hashPpl: 'TORVALE15', estoquePermitidoVendaPpl: 2 }

test.each<[string, object, isMarked: boolean]>([
  ['has an exclusive price', exclusive, true],
  ['has one, but the service only sends its code', { hashPpl: 'TORVALE15' }, true],
  ['has an ordinary price', { hashPpl: null }, false],
  ['keeps the code after the offer has ended', { ...exclusive, bitExpiradoPpl: true }, false],
  ['keeps the code after the store has ended the offer', { ...exclusive, bitAtivoPpl: true }, false],
  ['keeps the code after the units of the offer have sold out', { ...exclusive, estoquePermitidoVendaPpl: 0 }, false],
  ['keeps the code, but the service says that its price is ordinary', { ...exclusive, precoPorLink: false }, false],
])('"Preço exclusivo" is only above an exclusive price: the product %s', (_, fields, isMarked) => {
  const item = ItensProductResumeOrderModel.fromJson({ idProduct: 1011, precoAVista: 100, ...fields })
  // An empty controller is enough, because the component only calls it from event handlers.
  render(<CartItem item={item} controller={{} as CartController} warrantyInstallmentCount={1} />)
  expect(!!screen.queryByText('Preço exclusivo')).toBe(isMarked)
})
