import { read } from '#/core/models/read'

export type SellerModel = ReturnType<typeof SellerModel.fromJson>

/** A shop that sells here too. Its record holds much more, secrets among it, which stays where it is. */
export const SellerModel = {
  fromJson(json: unknown) {
    const { text, code } = read(json)
    return {
      /** What the search service files its products under. */
      idSeller: code('idSeller') || '0',
      fantasyName: text('fantasyName'),
      logo: text('companyLogo'),
      banner: text('bannerMobile'),
      description: text('description'),
      shippingPolicy: text('shippingPolicy'),
      returnPolicy: text('returnPolicy'),
    }
  },
}
