interface Prices {
  precoTabela: number
  precoVenda: number
  precoBoleto: number
}

/**
 * Returns the name of a price that can't be right, because the list price is never the lowest and the price for a billet never the
 * highest. It doesn't compare them with the shop's prices: these may have changed since the customer saw the product.
 */
export function findWrongPrice({ precoTabela, precoVenda, precoBoleto }: Prices) {
  if (precoTabela < precoVenda) return 'precoTabela'
  if (precoBoleto > precoVenda) return 'precoBoleto'
}
