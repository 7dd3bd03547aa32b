import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** A seller's name is the one in the address of their page. The result's `value` is null if the seller is unknown. */
export const getSeller = (nameOrCode: string) =>
  toResult(
    get(Environment.urlProduct, path`/mktplace/seller/${nameOrCode}`),
    answer => answer.read().object('results', SellerModel.fromJson),
    null, // if nothing is found
  )
