import { required } from '#/core/models/read'
import { get, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { ProductOutletModel } from '#/outlet/models/ProductOutletModel'

/** An empty text sorts by relevance. The other values sort by price: the lowest first (`Asc`) or the highest first (`Desc`). */
export type OutletSortOrder = '' | 'precoVendaAsc' | 'precoVendaDesc'

/** The first page is 1. */
export const fetchProducts = (orderBy: OutletSortOrder, page: number) =>
  toResult(get(Environment.urlOutlet, '/produto-api/api/produtos/outlet', { query: { page, rpp: 20, orderBy } }), answer => {
    const meta = answer.read('meta')
    return {
      products: required(answer.parseList('results', ProductOutletModel.fromJson)), // an answer without a list is a failure
      maxPages: meta.requiredInteger('totalpages'),
      pageSize: meta.integer('rpp'),
    }
  })
