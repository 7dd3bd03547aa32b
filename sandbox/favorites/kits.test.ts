import { expect, test } from 'vitest'
import { findCart } from '../checkout/carts'
import { fetchResults } from '../sendRequest'

const linesOf = (id: number) => findCart(id)!.lines.map(({ product, ...line }) => ({ code: product.code, ...line }))

test('a kit in the cart leaves what was there its warranty, its price and the greater quantity', async () => {
  const checkoutId = (await fetchResults('POST', 'checkout.sandbox/carrinho/persistir', {})).value
  const put = (line: object) =>
    fetchResults('POST', 'checkout.sandbox/carrinho/produto', { checkoutId, warrantyId: null, ppl: null, ...line })
  await put({ idSku: 1010, quantity: 3, warrantyId: 10_101 })
  await put({ idSku: 1011, quantity: 1, ppl: 'TORVALE15' })
  const before = linesOf(checkoutId)

  const sections = await fetchResults('GET', 'favorites.sandbox/favoritos/produtos/lista/12?agrupar=true')
  const entries: { codItem: number; qtd: number }[] = sections.flatMap((section: { produtos: object[] }) => section.produtos)
  await fetchResults('POST', 'favorites.sandbox/favoritos/listas/carrinho', {
    ...{ checkoutId, codLista: 12 },
    codItens: entries.map(({ codItem }) => codItem),
    quantidades: entries.map(({ qtd }) => qtd),
  })
  const after = linesOf(checkoutId)
  expect(after.slice(0, 2)).toEqual(before)
  // one stands in the kit twice, one is sold out
  expect(after.slice(2).map(({ code, quantity }) => [code, quantity])).toEqual([
    [1001, 2],
    [1009, 10],
    [1025, 1],
  ])
})
