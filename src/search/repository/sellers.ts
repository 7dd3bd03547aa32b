import { found, get, path } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** By the name in the shop's address, or by its code; null when there is none. */
export const getSeller = (key: string) =>
  found(
    get(Environment.urlProduct, path`/mktplace/seller/${key}`),
    answer => answer.read().inner('results', SellerModel.fromJson),
    null,
  )
