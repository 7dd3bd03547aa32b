import { read } from '#/core/models/read'

/** The price that only the holder of a code gets. */
export const PplModel = {
  fromJson(json: unknown) {
    const { flag, text, decimal } = read(json)
    return {
      active: flag('ativo'),
      /** Why it doesn't hold. */
      errorMessage: text('msgError', null),
      isOutlet: flag('bitOutlet'),
      sitePrice: decimal('precoSite'),
      /** The end of the offer, dd/MM/yyyy HH:mm:ss. */
      validity: text('validade', null),
    }
  },
}
