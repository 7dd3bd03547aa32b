import { read } from '#/core/models/read'

export type MarketplaceModel = ReturnType<typeof MarketplaceModel.fromJson>

export const MarketplaceModel = {
  fromJson(json: unknown) {
    const { code, text } = read(json)
    return {
      idSeller: code('idSeller') || null,
      companyName: text('companyName'),
      /** Not an address, but the `id` to pass to `SellerPage`. */
      urlSeller: text('urlSeller'),
    }
  },
}
