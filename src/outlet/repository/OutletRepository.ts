import { required } from '#/core/models/read'
import { get } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ProductOutletModel } from '#/outlet/models/ProductOutletModel'

/** By relevance, lowest price, highest price. */
export type OutletOrder = '' | 'precoVendaAsc' | 'precoVendaDesc'

/** One page of the offers, the first is 1. Throws when the service gives none. */
export async function fetchProducts(orderBy: OutletOrder, page: number) {
  const answer = await get(Environment.urlOutlet, '/produto-api/api/produtos/outlet', { query: { page, rpp: 20, orderBy } })
  const offers = answer.isOk ? answer.list('results', ProductOutletModel.fromJson) : undefined
  const meta = answer.read('meta')
  return {
    products: required(offers ?? null),
    maxPages: required(meta.integer('totalpages', null)),
    pageSize: meta.integer('rpp'),
  }
}
