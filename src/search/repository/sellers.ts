import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** `nameOrCode` is the seller's code, or the seller's name as links write it, such as "oficina-sul". */
export const getSeller = (nameOrCode: string) =>
  toResult(
    get(Environment.urlProduct, path`/mktplace/seller/${nameOrCode}`),
    answer => answer.read().object('results', SellerModel.fromJson),
    null, // the value if the seller is unknown
  )
