import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** By the name in the shop's address, or by its code; null when there is none. */
export const getSeller = (key: string) =>
  toResult(
    get(Environment.urlProduct, path`/mktplace/seller/${key}`),
    answer => answer.read().object('results', SellerModel.fromJson),
    null,
  )
