/*
 * Fills a new cart with two products, reads kit 12 in sections, sends all its entries to the cart
 * and compares the cart's lines before and after.
 */
import { expect, test } from 'vitest'
import { findCart } from '../checkout/carts'
import { fetchResults } from '../sendRequest'

const getCartLines = (id: number) => findCart(id)!.lines.map(({ product, ...line }) => ({ code: product.code, ...line }))

test('adding a kit to the cart keeps the warranty, the price and the higher quantity of products that were there already', async () => {
  const checkoutId = (await fetchResults('POST', 'checkout.sandbox/carrinho/persistir', {})).value
  const addLine = (line: object) =>
    fetchResults('POST', 'checkout.sandbox/carrinho/produto', { checkoutId, warrantyId: null, ppl: null, ...line })
  // The kit has one unit each of 1010 and 1011, so the three units, the warranty and the `ppl` set
  // here must all survive.
  await addLine({ idSku: 1010, quantity: 3, warrantyId: 10_101 })
  await addLine({ idSku: 1011, quantity: 1, ppl: 'TORVALE15' })
  const before = getCartLines(checkoutId)

  const sections = await fetchResults('GET', 'favorites.sandbox/favoritos/produtos/lista/12?agrupar=true')
  // Flattening the sections leaves 1001 as two entries with different `codItem` and two units
  // each. The cart must end with 2 of them, not 4.
  const entries: { codItem: number; qtd: number }[] = sections.flatMap((section: { produtos: object[] }) => section.produtos)
  await fetchResults('POST', 'favorites.sandbox/favoritos/listas/carrinho', {
    checkoutId,
    codLista: 12,
    codItens: entries.map(({ codItem }) => codItem),
    quantidades: entries.map(({ qtd }) => qtd),
  })
  const after = getCartLines(checkoutId)
  expect(after.slice(0, 2)).toEqual(before)
  // the kit contains 1001 twice, and 1003 is sold out
  expect(after.slice(2).map(({ code, quantity }) => [code, quantity])).toEqual([
    [1001, 2],
    [1009, 10],
    [1025, 3],
  ])
})
