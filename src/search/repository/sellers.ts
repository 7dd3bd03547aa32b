import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** `key` is the seller's name in the address of their page, or their code. The value is null if the seller is unknown. */
export const getSeller = (key: string) =>
  toResult(
    get(Environment.urlProduct, path`/mktplace/seller/${key}`),
    answer => answer.read().object('results', SellerModel.fromJson),
    null, // if nothing is found
  )
