import { toHttpsPictureUrl } from '#/core/models/pictureUrls'
import { read } from '#/core/models/read'

export type SellerModel = ReturnType<typeof SellerModel.fromJson>

/** A marketplace seller. The service's record also contains secrets: read no more fields of it than the app shows. */
export const SellerModel = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    return {
      /** The code by which the search service finds the seller's products. "0" if the seller has none. */
      idSeller: code('idSeller') || '0',
      fantasyName: text('fantasyName'),
      logo: toHttpsPictureUrl(text('companyLogo')),
      banner: toHttpsPictureUrl(text('bannerMobile')),
      description: text('description'),
      shippingPolicy: text('shippingPolicy'),
      returnPolicy: text('returnPolicy'),
    }
  },
}
