import { get, path, toResult } from '#/core/repository/http'
import { Environment } from '#/core/settings'
import { SellerModel } from '#/search/models/SellerModel'

/** Fetches a seller by the name in their page's address, or by their code. The value is null if there is no such seller. */
export const getSeller = (key: string) =>
  toResult(
    get(Environment.urlProduct, path`/mktplace/seller/${key}`),
    answer => answer.read().object('results', SellerModel.fromJson),
    null, // there is no such seller
  )
